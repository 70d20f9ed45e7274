#include "settings/number_settings.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "log/logger.h"
#include "settings/lenient_values.h"

namespace corvane {
namespace {

std::int64_t hold_within(std::int64_t number, WholeRange bounds) {
  return std::clamp(number, bounds.low, bounds.high);
}

template <typename Number, typename Read>
Number read_setting(const ConfigManager& settings, std::string_view key, Number fallback,
                    Range<Number> bounds, Read read) {
  Number number = fallback;
  if (const auto value = settings.get(key)) {
    if (const auto readable = read(*value)) {
      number = *readable;
    } else {
      logging::root.warning("設定值 {} 不是數字，改用預設值 {}", key, fallback);
    }
  }
  return hold_within(number, bounds);
}

}  // namespace

double hold_within(double number, RealRange bounds) {
  return std::isnan(number) ? bounds.high : std::clamp(number, bounds.low, bounds.high);
}

std::int64_t normalize_whole(const ConfigValue& value, std::int64_t fallback, WholeRange bounds) {
  return std::clamp(read_whole(value).value_or(fallback), bounds.low, bounds.high);
}

double normalize_real(const ConfigValue& value, double fallback, RealRange bounds) {
  return std::clamp(read_real(value).value_or(fallback), bounds.low, bounds.high);
}

std::int64_t whole_setting(const ConfigManager& settings, std::string_view key, std::int64_t fallback,
                           WholeRange bounds) {
  return read_setting(settings, key, fallback, bounds, read_whole);
}

std::chrono::milliseconds milliseconds_setting(const ConfigManager& settings, std::string_view key,
                                               std::chrono::milliseconds fallback, WholeRange bounds) {
  return std::chrono::milliseconds(whole_setting(settings, key, fallback.count(), bounds));
}

double real_setting(const ConfigManager& settings, std::string_view key, double fallback, RealRange bounds) {
  return read_setting(settings, key, fallback, bounds, read_any_real);
}

RealRange range_setting(const ConfigManager& settings, std::string_view low_key, std::string_view high_key,
                        RealRange fallback, RealRange bounds) {
  RealRange range{real_setting(settings, low_key, fallback.low, bounds),
                  real_setting(settings, high_key, fallback.high, bounds)};
  if (range.high < range.low) std::swap(range.low, range.high);
  return range;
}

}  // namespace corvane
