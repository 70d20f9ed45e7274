#include "platform/installed_drivers.h"

#include <filesystem>
#include <fstream>
#include <stdexcept>
#include <system_error>

#include "platform/system_calls.h"

namespace corvane::platform {
namespace {

// As the environment names it; empty unless it is an absolute path.
std::filesystem::path folder_variable(const char* name) {
  const std::filesystem::path path = environment_variable(name);
  return path.is_absolute() ? path : std::filesystem::path();
}

// Empty when the user has no place for data.
std::filesystem::path drivers_folder() {
  auto data = folder_variable("XDG_DATA_HOME");
  if (data.empty()) {
    const auto home = folder_variable("HOME");
    if (home.empty()) return {};
    data = home / ".local/share";
  }
  return data / "corvane" / "drivers";
}

}  // namespace

std::optional<std::filesystem::path> installed_driver(std::string_view name) {
  const auto folder = drivers_folder();
  std::error_code ignored;
  if (folder.empty() || !std::filesystem::is_regular_file(folder / name, ignored)) return std::nullopt;
  return folder / name;
}

void install_driver(std::string_view name) {
  const auto folder = drivers_folder();
  if (folder.empty()) throw std::runtime_error("neither XDG_DATA_HOME nor HOME names a folder");
  std::filesystem::create_directories(folder);
  if (!std::ofstream(folder / name)) throw std::runtime_error("can't write " + (folder / name).string());
}

}  // namespace corvane::platform
