#include "readiness/status_texts.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <string_view>
#include <vector>

#include "base/text_utils.h"
#include "input/backend_names.h"
#include "settings/lenient_values.h"

namespace corvane {
namespace {

// The first fault on the driver's way up; later ones only follow from it.
std::string driver_fault(const MachineReport& found) {
  if (!found.interception_supported) {
    return fmt::format("ARM64 平台目前不支援 Interception 驅動（目前架構: {}）",
                       found.architecture.empty() ? "UNKNOWN" : to_upper(found.architecture));
  }
  if (!found.interception_service_ok) return "缺少 Interception 驅動（安裝後需重開機）";
  if (!found.interception_device_ok) return "Interception 驅動未完整啟用（請重新安裝後重開機）";
  if (!found.interception_context_ok) return "Interception 初始化失敗（請先重新開機）";
  if (!found.interception_send_ok) return "Interception 送出測試失敗（請重新偵測裝置ID）";
  return "";
}

std::vector<std::string> reasons(const MachineReport& found) {
  std::vector<std::string> reasons;
  if (found.needs(InputBackend::Vhf)) {
    if (!found.vhf_ok) reasons.push_back("VHF 虛擬鍵盤裝置未偵測到（請安裝 ombrel.sys 驅動）");
  } else if (found.needs(InputBackend::SendInput)) {
    if (!found.sendinput_ok) reasons.push_back("SendInput 初始化失敗");
  } else {
    if (!found.driver_dll_ok) reasons.push_back("缺少 interception.dll");
    if (auto fault = driver_fault(found); !fault.empty()) reasons.push_back(std::move(fault));
  }
  if (reasons.empty()) reasons.push_back("必要元件未就緒");
  return reasons;
}

std::string device(std::optional<int> id) {
  return id ? std::to_string(*id) : "None";
}

}  // namespace

std::string build_readiness_status(const MachineReport& found) {
  if (found.ready) return "環境檢查完成：可送出";
  if (!found.platform_ok) return "環境未就緒：僅支援 Windows";
  if (!found.mode_ok) return "環境未就緒：請將 input.injection_mode 設為 driver、sendinput 或 vhf";
  // Whatever else is missing, nothing that could be installed would help.
  if (!found.has_input_rights) return "環境未就緒：這個桌面不接受模擬輸入（沒有 XTEST 擴充功能）";
  return fmt::format("環境未就緒：{}", fmt::join(reasons(found), "、"));
}

std::string build_readiness_details(const MachineReport& found) {
  const std::string library = found.driver_dll_path.string();
  return fmt::format(
      "平台={} arch={} injection_mode={} admin={}\n"
      "backend={} arm64_driver_fallback={}\n"
      "interception_supported={}\n"
      "dll_ok={} dll={}\n"
      "service_ok={} device_ok={} context_ok={} send_ok={} sendinput_ok={} vhf_ok={}\n"
      "detected_keyboard_id={} detected_mouse_id={}",
      found.platform_name, found.architecture, found.injection_mode, read_text(found.has_input_rights),
      backend_word(found.effective_backend), read_text(found.arm64_driver_fallback),
      read_text(found.interception_supported), read_text(found.driver_dll_ok),
      library.empty() ? "-" : library, read_text(found.interception_service_ok),
      read_text(found.interception_device_ok), read_text(found.interception_context_ok),
      read_text(found.interception_send_ok), read_text(found.sendinput_ok), read_text(found.vhf_ok),
      device(found.detected_keyboard_id), device(found.detected_mouse_id));
}

}  // namespace corvane
