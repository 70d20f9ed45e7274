#pragma once

#include <chrono>
#include <cstdint>
#include <limits>
#include <string_view>

#include "settings/config_manager.h"

// Numbers of the settings file, which players edit by hand: each is held within its bounds, and one
// that can't be read gives the default. The `…_setting` readers then warn with the key's name.
namespace corvane {

template <typename Number>
struct Range {
  Number low;
  Number high;
  bool operator==(const Range&) const = default;
};
using WholeRange = Range<std::int64_t>;
using RealRange = Range<double>;

inline constexpr WholeRange ANY_WHOLE{std::numeric_limits<std::int64_t>::min(),
                                      std::numeric_limits<std::int64_t>::max()};
inline constexpr WholeRange UP_TO_AN_HOUR{0, 3'600'000};  // in ms

std::int64_t normalize_whole(const ConfigValue& value, std::int64_t fallback, WholeRange bounds);
// No number (NaN) counts as the highest.
double hold_within(double number, RealRange bounds);
double normalize_real(const ConfigValue& value, double fallback, RealRange bounds);

std::int64_t whole_setting(const ConfigManager& settings, std::string_view key, std::int64_t fallback,
                           WholeRange bounds = ANY_WHOLE);
std::chrono::milliseconds milliseconds_setting(const ConfigManager& settings, std::string_view key,
                                               std::chrono::milliseconds fallback,
                                               WholeRange bounds = UP_TO_AN_HOUR);
// Infinity and NaN are held within the bounds, too.
double real_setting(const ConfigManager& settings, std::string_view key, double fallback, RealRange bounds);
// Two keys that span a range; written the wrong way round, they change places.
RealRange range_setting(const ConfigManager& settings, std::string_view low_key, std::string_view high_key,
                        RealRange fallback, RealRange bounds);

}  // namespace corvane
