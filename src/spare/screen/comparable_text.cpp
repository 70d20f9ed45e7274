#include "spare/screen/comparable_text.h"

#include <unicode/uchar.h>

#include "base/text_utils.h"

namespace corvane {

std::string comparable_text(std::string_view text) {
  std::u32string characters = to_code_points(to_lower(text));
  std::erase_if(characters, [](char32_t character) {
    const auto code_point = static_cast<UChar32>(character);
    return !u_isalpha(code_point) && u_getNumericValue(code_point) == U_NO_NUMERIC_VALUE;
  });
  return from_code_points(characters);
}

}  // namespace corvane
