#include "base/paths.h"

#include <system_error>

#include "base/text_utils.h"
#include "platform/system_calls.h"

namespace corvane {

std::filesystem::path get_base_path() {
  return get_runtime_dir();
}

std::filesystem::path get_runtime_dir() {
  return std::filesystem::path(platform::executable_path()).parent_path();
}

std::filesystem::path resolve_path(const std::filesystem::path& folder, std::string_view configured) {
  const std::string path = trim(configured);
  return path.empty() ? std::filesystem::path() : folder / path;
}

bool is_file(const std::filesystem::path& path) {
  std::error_code ignored;
  return std::filesystem::is_regular_file(path, ignored);
}

}  // namespace corvane
