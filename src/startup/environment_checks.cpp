#include "startup/environment_checks.h"

#include <fmt/format.h>

#include <algorithm>

#include "base/app_identity.h"
#include "base/text_utils.h"
#include "log/logger.h"
#include "platform/input_calls.h"
#include "platform/system_calls.h"
#include "settings/lenient_values.h"

namespace corvane {
namespace {

std::filesystem::path normalize_for_comparison(const std::filesystem::path& path) {
  const auto normal = std::filesystem::absolute(path).lexically_normal();
  return to_lower((normal.has_filename() ? normal : normal.parent_path()).string());
}

}  // namespace

void check_environment() {
  logging::root.info("環境檢查：管理員權限={}", read_text(platform::may_send_input()));
  if (const auto layout = platform::GetKeyboardLayout()) {
    logging::root.info("環境檢查：輸入法 {}", *layout);
  } else {
    logging::root.warning("環境檢查：無法偵測輸入法狀態: {}", platform::last_error());
  }
}

std::string runtime_environment_brief(const std::filesystem::path& executable) {
  const std::string folder = executable.parent_path().string();
  return fmt::format("executable={} | version={} | prefix={} | base_prefix={}", executable.string(),
                     APP_VERSION, folder, folder);
}

std::optional<std::string> detect_runtime_env_mismatch(const std::filesystem::path& executable,
                                                       std::string_view virtual_env) {
  const std::string environment = trim(virtual_env);
  if (environment.empty()) return std::nullopt;
  const auto folder = normalize_for_comparison(environment);
  const auto program = normalize_for_comparison(executable);
  // Folder by folder: "/env-old/program" doesn't lie in "/env".
  const auto [rest, ignored] = std::mismatch(folder.begin(), folder.end(), program.begin(), program.end());
  if (rest == folder.end()) return std::nullopt;
  return fmt::format("偵測到 VIRTUAL_ENV={}，但目前 executable={}，可能不是同一個環境", environment,
                     executable.string());
}

}  // namespace corvane
