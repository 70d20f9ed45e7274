#pragma once

#include <string>
#include <string_view>

#include "base/text_utils.h"

namespace corvane {

inline constexpr std::string_view APP_CHANNEL_BETA = "beta";
inline constexpr std::string_view APP_CHANNEL_PUBLIC = "public";

// The release channel that a text names, in any case; the fallback as it is for every other text.
inline std::string normalize_app_channel(std::string_view value,
                                         std::string_view fallback = APP_CHANNEL_PUBLIC) {
  std::string channel = to_lower(trim(value));
  if (channel == APP_CHANNEL_BETA || channel == APP_CHANNEL_PUBLIC) return channel;
  return std::string(fallback);
}

}  // namespace corvane
