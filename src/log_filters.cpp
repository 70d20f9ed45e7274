#include "src/log_filters.h"

#include <unicode/regex.h>
#include <unicode/unistr.h>

#include <algorithm>
#include <memory>
#include <stdexcept>
#include <utility>
#include <vector>

namespace corvane::logging {
namespace {

// A word is made of letters and digits of any script and the underscore; ICU's own \b draws the line
// elsewhere.
std::string whole_word(std::string_view pattern) {
  return fmt::format(R"((?<![\p{{L}}\p{{N}}_])(?:{})(?![\p{{L}}\p{{N}}_]))", pattern);
}

// Stands for a protected token until all numbers are replaced; Unicode reserves it for such inner use.
constexpr char16_t PLACEHOLDER = 0xFDD0;

class Pattern {
 public:
  explicit Pattern(const std::string& expression) {
    UErrorCode status = U_ZERO_ERROR;
    pattern_.reset(icu::RegexPattern::compile(icu::UnicodeString::fromUTF8(expression), 0, status));
    if (U_FAILURE(status)) throw std::logic_error(u_errorName(status));
  }
  std::unique_ptr<icu::RegexMatcher> matcher(const icu::UnicodeString& text) const {
    UErrorCode status = U_ZERO_ERROR;
    std::unique_ptr<icu::RegexMatcher> matcher(pattern_->matcher(text, status));
    if (U_FAILURE(status)) throw std::runtime_error(u_errorName(status));
    return matcher;
  }
  icu::UnicodeString replace_all(const icu::UnicodeString& text, const icu::UnicodeString& by) const {
    UErrorCode status = U_ZERO_ERROR;
    icu::UnicodeString result = matcher(text)->replaceAll(by, status);
    if (U_FAILURE(status)) throw std::runtime_error(u_errorName(status));
    return result;
  }

 private:
  std::unique_ptr<icu::RegexPattern> pattern_;
};

}  // namespace

std::string normalize_message(std::string_view text) {
  static const Pattern PROTECTED(whole_word(R"([fF]\d{1,2}|[xX]\d+)"));
  static const Pattern HEXADECIMAL(whole_word("0x[0-9A-Fa-f]+"));
  static const Pattern DECIMAL(R"(\d+\.\d+)");
  static const Pattern WHOLE(R"((?<![A-Za-z0-9])\d+(?![A-Za-z0-9]))");

  auto message = icu::UnicodeString::fromUTF8({text.data(), static_cast<std::int32_t>(text.size())});
  std::vector<icu::UnicodeString> tokens;
  UErrorCode status = U_ZERO_ERROR;
  for (const auto matcher = PROTECTED.matcher(message); matcher->find();) {
    tokens.push_back(matcher->group(status));
  }
  message = PROTECTED.replace_all(message, PLACEHOLDER);
  message = HEXADECIMAL.replace_all(message, "0xN");
  message = DECIMAL.replace_all(message, "N.N");
  message = WHOLE.replace_all(message, "N");

  std::int32_t place = 0;
  for (const auto& token : tokens) {
    place = message.indexOf(PLACEHOLDER, place);
    message.replace(place, 1, token);
    place += token.length();
  }
  std::string result;
  return message.toUTF8String(result);
}

RateLimitFilter::RateLimitFilter(Seconds interval, Options options)
    : interval_(interval), options_(std::move(options)) {}

bool RateLimitFilter::filter(const LogRecord& record) {
  if (interval_ <= Seconds::zero()) return true;
  if (options_.predicate && !options_.predicate(record)) return true;
  const std::string key =
      options_.key_fn ? options_.key_fn(record) : record.logger + ":" + normalize_message(record.message);

  std::lock_guard lock(mutex_);
  const TimePoint now = options_.clock();
  const auto last = last_emit_by_key_.find(key);
  if (last != last_emit_by_key_.end() && now - last->second < interval_) return false;
  last_emit_by_key_[key] = now;
  constexpr std::size_t MAX_KEYS = 500;
  if (last_emit_by_key_.size() > MAX_KEYS) evict_stale(now);
  return true;
}

void RateLimitFilter::evict_stale(TimePoint now) {
  std::erase_if(last_emit_by_key_, [&](const auto& entry) { return now - entry.second >= interval_; });
}

bool TrackedLogFilter::filter(const LogRecord& record) {
  static constexpr std::string_view INPUT_DEBUG_PREFIXES[] = {
      "INPUT_TRACE",      "AHK 左鍵點擊送出",   "AHK 按鍵送出",
      "AHK 連續按鍵送出", "Win32 左鍵點擊送出", "Win32 按鍵送出",
  };
  if (record.level >= min_level_) return true;
  if (!include_input_debug_ || record.level != DEBUG || record.logger != "src.input_sim") return false;
  return std::any_of(std::begin(INPUT_DEBUG_PREFIXES), std::end(INPUT_DEBUG_PREFIXES),
                     [&](std::string_view prefix) { return record.message.starts_with(prefix); });
}

}  // namespace corvane::logging
