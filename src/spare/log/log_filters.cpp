#include "spare/log/log_filters.h"

#include <algorithm>
#include <utility>

#include "base/text_pattern.h"

namespace corvane::logging {
namespace {

// A word is made of letters and digits of any script and the underscore; ICU's own \b draws the line
// elsewhere.
std::string whole_word(std::string_view pattern) {
  return fmt::format(R"((?<![\p{{L}}\p{{N}}_])(?:{})(?![\p{{L}}\p{{N}}_]))", pattern);
}

// Stands for a protected token until all numbers are replaced; Unicode reserves it for such inner use.
constexpr std::string_view PLACEHOLDER = "\uFDD0";

}  // namespace

std::string normalize_message(std::string_view text) {
  static const TextPattern PROTECTED(whole_word(R"([fF]\d{1,2}|[xX]\d+)"));
  static const TextPattern HEXADECIMAL(whole_word("0x[0-9A-Fa-f]+"));
  static const TextPattern DECIMAL(R"(\d+\.\d+)");
  static const TextPattern WHOLE(R"((?<![A-Za-z0-9])\d+(?![A-Za-z0-9]))");

  std::string message = PROTECTED.replace_all(text, PLACEHOLDER);
  message = HEXADECIMAL.replace_all(message, "0xN");
  message = DECIMAL.replace_all(message, "N.N");
  message = WHOLE.replace_all(message, "N");
  std::size_t place = 0;
  for (const std::string& token : PROTECTED.find_all(text)) {
    place = message.find(PLACEHOLDER, place);
    message.replace(place, PLACEHOLDER.size(), token);
    place += token.size();
  }
  return message;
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
