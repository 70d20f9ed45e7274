#include "spare/settings/app_channel.h"

#include "base/text_utils.h"

namespace corvane {

std::string normalize_app_channel(std::string_view value, std::string_view fallback) {
  std::string channel = to_lower(trim(value));
  if (channel == APP_CHANNEL_BETA || channel == APP_CHANNEL_PUBLIC) return channel;
  return std::string(fallback);
}

}  // namespace corvane
