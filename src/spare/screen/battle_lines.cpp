#include "spare/screen/battle_lines.h"

#include <set>
#include <string>

#include "spare/screen/comparable_text.h"

namespace corvane {

std::vector<OcrLine> lines_not_in_ui(std::vector<OcrLine> battle_lines,
                                     const std::vector<OcrLine>& ui_lines) {
  std::set<std::string> ui_texts;
  for (const OcrLine& line : ui_lines) ui_texts.insert(comparable_text(line.text));
  std::erase_if(battle_lines, [&](const OcrLine& line) {
    const std::string text = comparable_text(line.text);
    return !text.empty() && ui_texts.contains(text);
  });
  return battle_lines;
}

}  // namespace corvane
