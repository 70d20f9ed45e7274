#include "readiness/driver_installation.h"

#include <chrono>
#include <stdexcept>

#include "base/paths.h"
#include "base/text_utils.h"
#include "log/logger.h"
#include "platform/process.h"
#include "platform/safe_file.h"
#include "readiness/status_texts.h"
#include "readiness/user_notice.h"
#include "settings/lenient_values.h"

namespace corvane {
namespace {

constexpr const char* DEFAULT_INSTALLER =
    "tools/interception/Interception/command line installer/install-interception.exe";
constexpr const char* DEFAULT_MARKER = "data/tarnwick_bootstrap.done";
constexpr std::chrono::minutes INSTALLER_TIME{10};

std::vector<std::string> installer_args(const ConfigValue& configured) {
  std::vector<std::string> args;
  const auto add = [&args](const ConfigValue& value) {
    if (std::string text = trim(read_text(value)); !text.empty()) args.push_back(std::move(text));
  };
  if (const auto* list = configured.as<ConfigSequence>()) {
    for (const ConfigValue& value : *list) add(value);
  } else {
    add(configured);
  }
  if (args.empty()) args.push_back("/install");
  return args;
}

}  // namespace

Notice no_simulated_input_notice() {
  return {
      "這個桌面不接受模擬的鍵盤與滑鼠輸入（沒有 XTEST 擴充功能）。\n"
      "請改用 Xorg 桌面後再試一次。",
      "無法送出輸入", NoticeLevel::Warning};
}

InstallerCommand installer_command(const ConfigManager& settings, const std::filesystem::path& base_path) {
  const auto path = settings.get("bootstrap.interception_installer_path", DEFAULT_INSTALLER);
  return {resolve_path(base_path, read_text(path)),
          installer_args(settings.get("bootstrap.interception_installer_args", "/install"))};
}

InstallerRun run_installer(const std::filesystem::path& installer, const std::vector<std::string>& args,
                           std::stop_token stop) {
  if (!is_file(installer)) return InstallerRun::Failed;
  try {
    std::vector<std::string> command{installer.string()};
    command.insert(command.end(), args.begin(), args.end());

    platform::Process process(command, installer.parent_path());
    const auto status = process.wait(INSTALLER_TIME, stop);
    if (status) return *status == 0 ? InstallerRun::Succeeded : InstallerRun::Failed;
    if (stop.stop_requested()) return InstallerRun::Abandoned;
    process.terminate();
    throw std::runtime_error("the installer did not end in time");
  } catch (...) {
    logging::root.exception("安裝器執行失敗: {}", installer.string());
    return InstallerRun::Failed;
  }
}

std::filesystem::path bootstrap_marker_path(const ConfigManager& settings,
                                            const std::filesystem::path& base_path) {
  const std::string configured = trim(read_text(settings.get("bootstrap.marker_file", DEFAULT_MARKER)));
  return resolve_path(base_path, configured.empty() ? DEFAULT_MARKER : configured);
}

void write_bootstrap_marker(const std::filesystem::path& marker_path) {
  try {
    std::filesystem::create_directories(marker_path.parent_path());
    platform::replace_file(marker_path, "ok\n");
  } catch (...) {
    logging::root.exception("寫入 bootstrap marker 失敗: {}", marker_path.string());
  }
}

InstallResult install_interception_driver_once(const ConfigManager& settings,
                                               const std::filesystem::path& base_path, const Machine& machine,
                                               const ShowNotice& show, std::stop_token stop) {
  const MachineReport found = machine.detect();
  const auto backend = found.effective_backend;
  if (backend == InputBackend::Vhf) {
    notify_user(show, {"目前系統使用 ARM64 相容輸入模式，不需要安裝高相容輸入模式。", "安裝略過"});
    return {true, info("目前使用 ARM64 相容輸入模式，無需安裝高相容輸入模式")};
  }
  if (backend != InputBackend::Interception) {
    notify_user(show, {"目前系統會使用標準輸入模式，不需要安裝高相容輸入模式。", "安裝略過"});
    return {true, info("目前使用標準輸入模式，無需安裝高相容輸入模式")};
  }

  if (!found.has_input_rights) {
    notify_user(show, no_simulated_input_notice());
    return {false, danger(build_readiness_status(found))};
  }

  const InstallResult failure{false, danger("環境未就緒：高相容輸入模式安裝程式執行失敗")};
  const InstallerCommand installer = installer_command(settings, base_path);
  if (!notify_user(show, {"即將執行高相容輸入模式安裝程式。\n"
                          "安裝完成後請務必重新開機，再回到診斷頁重新診斷。",
                          "高相容輸入模式安裝引導", NoticeLevel::Warning})) {
    return failure;
  }
  switch (machine.run_installer(installer.path, installer.args, stop)) {
    case InstallerRun::Succeeded:
      notify_user(show, {"高相容輸入模式安裝程序已結束。\n"
                         "請先重新開機，再回到診斷頁執行『重新診斷』。",
                         "請重新開機"});
      return {true, success("高相容輸入模式安裝程序已完成（請重新開機後再診斷）")};
    case InstallerRun::Abandoned:
      return failure;
    case InstallerRun::Failed:
      break;
  }
  if (machine.detect().ready) {
    notify_user(show, {"高相容輸入模式安裝程式回傳非 0，但目前環境已可送出。\n"
                       "若功能正常可直接使用；建議仍重新開機一次後再做完整測試。",
                       "安裝結果確認", NoticeLevel::Warning});
    return {true, info("高相容輸入模式安裝程式回傳非 0，但環境已就緒")};
  }
  notify_user(show, {"高相容輸入模式安裝程式執行失敗。\n"
                     "請以系統管理員身份手動安裝，完成後重新開機。",
                     "安裝失敗", NoticeLevel::Error});
  return failure;
}

}  // namespace corvane
