#pragma once

#include <vector>

#include "screen/ocr_line.h"

namespace corvane {

// Without the lines whose text the UI shows, too, however it is punctuated.
std::vector<OcrLine> lines_not_in_ui(std::vector<OcrLine> battle_lines, const std::vector<OcrLine>& ui_lines);

}  // namespace corvane
