#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

// UTF-8 texts as people see them: white space is Unicode's (U+3000 among it), lengths count code points.
namespace corvane {

bool is_white_space(char32_t character);
std::string trim(std::string_view text);
std::string to_lower(std::string_view text);
std::string to_upper(std::string_view text);
std::string collapse_white_space(std::string_view text);  // each run becomes one blank
std::size_t text_length(std::string_view text);
std::u32string to_code_points(std::string_view text);  // what is no UTF-8 becomes U+FFFD
std::string from_code_points(std::u32string_view text);
std::string_view without_byte_order_mark(std::string_view text);  // some editors begin each file with one
std::vector<std::string> split(std::string_view text, char separator);

}  // namespace corvane
