#include "base/text_pattern.h"

#include <cstdint>
#include <stdexcept>

namespace corvane {
namespace {

void check(UErrorCode status) {
  if (U_FAILURE(status)) throw std::runtime_error(u_errorName(status));
}

icu::UnicodeString to_icu(std::string_view text) {
  return icu::UnicodeString::fromUTF8({text.data(), static_cast<std::int32_t>(text.size())});
}

std::string to_utf8(const icu::UnicodeString& text) {
  std::string utf8;
  return text.toUTF8String(utf8);
}

// Reads the text where it lies: the text has to outlive it.
std::unique_ptr<icu::RegexMatcher> matcher_for(const icu::RegexPattern& pattern,
                                               const icu::UnicodeString& text) {
  UErrorCode status = U_ZERO_ERROR;
  std::unique_ptr<icu::RegexMatcher> matcher(pattern.matcher(text, status));
  check(status);
  return matcher;
}

}  // namespace

TextPattern::TextPattern(std::string_view expression) {
  UErrorCode status = U_ZERO_ERROR;
  pattern_.reset(icu::RegexPattern::compile(to_icu(expression), 0, status));
  check(status);
}

bool TextPattern::matches(std::string_view text) const {
  const icu::UnicodeString input = to_icu(text);
  UErrorCode status = U_ZERO_ERROR;
  const bool matches = matcher_for(*pattern_, input)->matches(status);
  check(status);
  return matches;
}

std::vector<std::string> TextPattern::find_all(std::string_view text) const {
  const icu::UnicodeString input = to_icu(text);
  const auto matcher = matcher_for(*pattern_, input);
  std::vector<std::string> found;
  UErrorCode status = U_ZERO_ERROR;
  while (matcher->find(status)) found.push_back(to_utf8(matcher->group(status)));
  check(status);
  return found;
}

std::string TextPattern::replace_all(std::string_view text, std::string_view by) const {
  const icu::UnicodeString input = to_icu(text);
  UErrorCode status = U_ZERO_ERROR;
  const icu::UnicodeString result = matcher_for(*pattern_, input)->replaceAll(to_icu(by), status);
  check(status);
  return to_utf8(result);
}

}  // namespace corvane
