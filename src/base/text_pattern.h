#pragma once

#include <unicode/regex.h>

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace corvane {

// A regular expression for UTF-8 texts: `\d` is a digit of any script. May be used from every thread at once.
class TextPattern {
 public:
  explicit TextPattern(std::string_view expression);

  bool matches(std::string_view text) const;  // as a whole
  std::vector<std::string> find_all(std::string_view text) const;
  std::string replace_all(std::string_view text, std::string_view by) const;

 private:
  std::unique_ptr<icu::RegexPattern> pattern_;
};

}  // namespace corvane
