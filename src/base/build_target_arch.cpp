#include "base/build_target_arch.h"

#include <algorithm>
#include <array>
#include <fstream>
#include <sstream>
#include <string_view>

#include "base/text_utils.h"
#include "platform/system_calls.h"

namespace corvane {
namespace {

constexpr const char* BUILD_TARGET_ARCH_MARKER = "build_target_arch.txt";
constexpr std::array<std::string_view, 4> ARCHITECTURES{"arm", "arm64", "x64", "x86"};

std::optional<std::string> read_architecture(std::string_view text) {
  std::string value = to_lower(trim(text));
  if (std::ranges::find(ARCHITECTURES, value) == ARCHITECTURES.end()) return std::nullopt;
  return value;
}

}  // namespace

// The marker holds the bare value or "key=value", whatever the key.
std::optional<std::string> read_build_target_arch(const std::filesystem::path& folder) {
  std::ostringstream text;
  text << std::ifstream(folder / BUILD_TARGET_ARCH_MARKER, std::ios::binary).rdbuf();
  const std::string content = text.str();
  if (from_code_points(to_code_points(content)) != content) return std::nullopt;  // no UTF-8
  const auto equals = content.find('=');
  return read_architecture(equals == std::string::npos ? content : content.substr(equals + 1));
}

std::optional<std::string> resolve_build_target_arch(const std::filesystem::path& base_path,
                                                     const std::filesystem::path& runtime_dir) {
  if (auto named = read_architecture(platform::environment_variable(BUILD_TARGET_ARCH))) return named;
  for (const auto& folder : {runtime_dir, base_path}) {
    if (folder.empty()) continue;
    if (auto architecture = read_build_target_arch(folder)) return architecture;
  }
  return std::nullopt;
}

}  // namespace corvane
