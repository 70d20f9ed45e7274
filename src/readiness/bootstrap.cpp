#include "readiness/bootstrap.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <string_view>

#include "base/app_identity.h"
#include "base/paths.h"
#include "base/text_utils.h"
#include "input/backend_names.h"
#include "log/logger.h"
#include "platform/system_calls.h"
#include "readiness/driver_installation.h"
#include "readiness/status_texts.h"
#include "readiness/user_notice.h"
#include "settings/lenient_values.h"

namespace corvane {
namespace {

constexpr const char* RESTART_NEEDED = "環境未就緒：高相容輸入模式可能需重開機後才可用";

// Started by the launcher, which tells the processor itself.
bool started_by_launcher() {
  const std::string value =
      to_lower(trim(platform::environment_variable("TARNWICK_SUPPRESS_BOOTSTRAP_DIAG")));
  return value == "1" || value == "true" || value == "yes" || value == "on";
}

std::string architecture_report(const MachineReport& found) {
  const auto probe = [&](std::string_view name) {
    const auto at = std::ranges::find(found.arch_probes, name, [](const auto& entry) { return entry.first; });
    return at == found.arch_probes.end() || at->second.empty() ? "None" : at->second;
  };
  return fmt::format(
      "[v{} 診斷]\n"
      "architecture: {}\n"
      "arch_reason: {}\n"
      "effective_backend: {}\n"
      "PROCESSOR_ARCHITEW6432: {}\n"
      "PROCESSOR_ARCHITECTURE: {}\n"
      "machine: {}\n"
      "IsWow64Process2: {}\n"
      "GetNativeSystemInfo: {}\n"
      "PowerShell.RuntimeInformation: {}\n"
      "Env fallback: {}\n"
      "\n"
      "{}\n"
      "\n"
      "請截圖此對話框回報開發者。",
      APP_VERSION, found.architecture, found.arch_reason, backend_word(found.effective_backend),
      platform::environment_variable("PROCESSOR_ARCHITEW6432"),
      platform::environment_variable("PROCESSOR_ARCHITECTURE"), platform::machine_name(),
      probe("iswow64process2"), probe("system_info"), probe("powershell"), probe("env"),
      build_readiness_details(found));
}

BootstrapResult result_of(const MachineReport& found) {
  return {found.ready, build_readiness_status(found)};
}

// The driver works and only the test strokes failed: other device ids may do, which the bring-up finds
// out and stores.
BootstrapResult find_working_devices(const Machine& machine) {
  const BringUpResult test = machine.create_sender(InputBackend::Interception);
  if (!test.sender) return {false, test.error};
  test.sender->close();
  return result_of(machine.detect());
}

BootstrapResult install(const ConfigManager& settings, const std::filesystem::path& base_path,
                        const Machine& machine, const ShowNotice& show, std::stop_token stop,
                        const MachineReport& before) {
  const InstallerCommand installer = installer_command(settings, base_path);
  if (!notify_user(show, {"偵測到高相容輸入模式尚未就緒，接下來會啟動安裝程式。\n"
                          "安裝完成後請務必重新開機，再重新啟動 tarnwick_portable_main。",
                          "高相容輸入模式安裝引導", NoticeLevel::Warning})) {
    return result_of(before);
  }
  switch (machine.run_installer(installer.path, installer.args, stop)) {
    case InstallerRun::Abandoned:
      return result_of(before);
    case InstallerRun::Succeeded:
      logging::root.info("已執行 Interception 安裝器: {} args={}", installer.path.string(), installer.args);
      notify_user(show, {"高相容輸入模式安裝程序已結束。\n"
                         "請先重新開機，再重新啟動 tarnwick_portable_main 進行送出。",
                         "請重新開機"});
      break;
    case InstallerRun::Failed:
      if (!machine.detect().ready) {
        logging::root.warning("無法執行 Interception 安裝器: {}", installer.path.string());
        notify_user(show, {"高相容輸入模式安裝程式執行失敗。\n"
                           "請以系統管理員身份手動安裝，完成後重新開機。",
                           "安裝失敗", NoticeLevel::Error});
        return {false, "環境未就緒：高相容輸入模式安裝程式執行失敗"};
      }
      logging::root.warning("Interception 安裝器回傳非 0，但環境已就緒: {}", installer.path.string());
      notify_user(show, {"高相容輸入模式安裝程式回傳非 0，但目前環境已可送出。\n"
                         "若功能正常可直接使用；建議仍重新開機一次後再做完整測試。",
                         "安裝結果確認", NoticeLevel::Warning});
      break;
  }
  write_bootstrap_marker(bootstrap_marker_path(settings, base_path));

  const MachineReport found = machine.detect();
  if (found.needs(InputBackend::Interception) &&
      !(found.interception_ok() && found.interception_context_ok)) {
    return {false, RESTART_NEEDED};
  }
  return result_of(found);
}

}  // namespace

BootstrapResult bootstrap_dependencies(ConfigManager& settings, const std::filesystem::path& base_path,
                                       const Machine& machine, const ShowNotice& show, std::stop_token stop) {
  const MachineReport found = machine.detect();
  const bool need_interception = found.needs(InputBackend::Interception);
  logging::root.info("_bootstrap_dependencies: effective_backend={} arch={} need_interception={} ready={}",
                     backend_word(found.effective_backend), found.architecture, read_text(need_interception),
                     read_text(found.ready));
  if (found.ready || !need_interception) return result_of(found);

  if (!found.has_input_rights) {
    notify_user(show, no_simulated_input_notice());
    return result_of(found);
  }
  if (!started_by_launcher()) {
    const std::string report = architecture_report(found);
    logging::root.warning("Bootstrap 診斷 (need_interception=True): {}", report);
    notify_user(show, {report, "架構偵測診斷"});
  }

  if (found.interception_ok() && found.interception_context_ok) {
    return found.interception_send_ok ? result_of(found) : find_working_devices(machine);
  }

  const bool first_run = !is_file(bootstrap_marker_path(settings, base_path));
  const bool may_install =
      read_switch(settings.get("bootstrap.auto_install_on_first_run", true)) &&
      (first_run || read_switch(settings.get("bootstrap.auto_repair_interception", true)));
  if (may_install) return install(settings, base_path, machine, show, stop, found);
  return result_of(found);
}

}  // namespace corvane
