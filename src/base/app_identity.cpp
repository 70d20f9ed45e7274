#include "base/app_identity.h"

#include <fmt/format.h>

#include "base/text_utils.h"

namespace corvane {

std::string get_app_name() {
  return std::string(APP_BRAND_NAME);
}

std::string get_window_title() {
  return fmt::format("{}｜{}", get_app_name(), APP_SLOGAN);
}

std::string build_versioned_title(std::string_view base_title) {
  std::string title = trim(base_title);
  if (title.empty()) title = APP_BRAND_NAME;
  const std::string suffix = fmt::format(" v{}", APP_VERSION);
  return title.ends_with(suffix) ? title : title + suffix;
}

}  // namespace corvane
