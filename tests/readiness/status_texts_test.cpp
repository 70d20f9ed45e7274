#include <gtest/gtest.h>

#include <functional>

#include "input/backend_names.h"
#include "readiness/product_wording.h"
#include "readiness/status_texts.h"
#include "tests/readiness/fake_machine.h"

namespace corvane {
namespace {

struct StatusCase {
  std::function<void(MachineReport&)> fault;
  const char* status;
};

TEST(ReadinessStatus, NamesEveryReason) {
  using D = MachineReport&;
  const StatusCase cases[] = {
      {[](D d) { d.ready = true, d.has_input_rights = false; }, "環境檢查完成：可送出"},
      {[](D d) { d = {}; }, "環境未就緒：僅支援 Windows"},
      {[](D d) { d.mode_ok = false; }, "環境未就緒：請將 input.injection_mode 設為 driver、sendinput 或 vhf"},
      {[](D) {}, "環境未就緒：必要元件未就緒"},

      {[](D d) { d.driver_dll_ok = d.interception_service_ok = d.has_input_rights = false; },
       "環境未就緒：這個桌面不接受模擬輸入（沒有 XTEST 擴充功能）"},
      {[](D d) { d.driver_dll_ok = d.interception_service_ok = false; },
       "環境未就緒：缺少 interception.dll、缺少 Interception 驅動（安裝後需重開機）"},
      {[](D d) { d.interception_device_ok = d.interception_context_ok = d.interception_send_ok = false; },
       "環境未就緒：Interception 驅動未完整啟用（請重新安裝後重開機）"},
      {[](D d) { d.interception_context_ok = d.interception_send_ok = false; },
       "環境未就緒：Interception 初始化失敗（請先重新開機）"},
      {[](D d) { d.interception_send_ok = false; },
       "環境未就緒：Interception 送出測試失敗（請重新偵測裝置ID）"},
      {[](D d) { d.interception_supported = false, d.architecture = "arm64"; },
       "環境未就緒：ARM64 平台目前不支援 Interception 驅動（目前架構: ARM64）"},
      {[](D d) { d.interception_supported = false, d.architecture = ""; },
       "環境未就緒：ARM64 平台目前不支援 Interception 驅動（目前架構: UNKNOWN）"},

      {[](D d) { d.effective_backend = InputBackend::SendInput; }, "環境未就緒：SendInput 初始化失敗"},
      {[](D d) { d.effective_backend = InputBackend::Vhf; },
       "環境未就緒：VHF 虛擬鍵盤裝置未偵測到（請安裝 ombrel.sys 驅動）"},
      {[](D d) { d.effective_backend = InputBackend::Vhf, d.vhf_ok = true; }, "環境未就緒：必要元件未就緒"},
  };
  for (const auto& [fault, status] : cases) {
    MachineReport found = working_driver();
    found.ready = false;
    fault(found);
    EXPECT_EQ(build_readiness_status(found), status);
  }
}

TEST(ReadinessStatus, DetailsHoldEveryCheck) {
  MachineReport found = working_driver();
  found.driver_dll_path = "/tools/interception.dll";
  found.detected_keyboard_id = 1;
  found.interception_device_ok = false;
  EXPECT_EQ(build_readiness_details(found),
            "平台=win32 arch=x64 injection_mode=driver admin=True\n"
            "backend=interception arm64_driver_fallback=False\n"
            "interception_supported=True\n"
            "dll_ok=True dll=/tools/interception.dll\n"
            "service_ok=True device_ok=False context_ok=True send_ok=True sendinput_ok=False vhf_ok=False\n"
            "detected_keyboard_id=1 detected_mouse_id=None");
}

TEST(ProductWording, StatusTextsLoseTheTechnicalNames) {
  const std::pair<const char*, const char*> cases[] = {
      {"  ", ""},
      {"環境檢查完成：可送出", "環境檢查完成：可送出"},
      {"環境未就緒：Interception 送出測試失敗（請重新偵測裝置ID）",
       "環境未就緒：高相容輸入模式輸入檢查失敗（請重新偵測裝置編號）"},
      {"環境未就緒：Interception 初始化失敗（請確認驅動安裝後已重新開機）",
       "環境未就緒：高相容輸入模式初始化失敗（請確認驅動安裝後已重新開機）"},
      {"缺少 interception.dll、缺少 Interception 驅動（安裝後需重開機）",
       "缺少 interception.dll、缺少 高相容輸入模式 驅動（安裝後需重開機）"},
      {"VHF 虛擬鍵盤裝置未偵測到（請安裝 ombrel.sys 驅動）",
       "ARM64 相容輸入模式 虛擬鍵盤裝置未偵測到（請安裝 ombrel.sys 驅動）"},
      {"SendInput 初始化失敗", "標準輸入模式 初始化失敗"},
      {"目前使用 SendInput 模式，無需修復 Interception", "目前使用標準輸入模式，無需修復高相容輸入模式"},
      {"目前使用 VHF 模式，無需安裝 Interception", "目前使用 ARM64 相容輸入模式，無需安裝高相容輸入模式"},
      {"Interception 可能需重開機後才可用", "高相容輸入模式可能需重新開機後才可用"},
  };
  for (const auto& [technical, product] : cases) EXPECT_EQ(to_product_status(technical), product);
}

TEST(ProductWording, BackendLabels) {
  const std::pair<const char*, const char*> cases[] = {
      {"", "高相容輸入模式"},
      {"Interception", "高相容輸入模式"},
      {"SendInput", "標準輸入模式"},
      {" vhf ", "ARM64 相容輸入模式"},
      {"ARM64 相容輸入模式", "ARM64 相容輸入模式"},
      {"Interception 初始化失敗", "高相容輸入模式初始化失敗"},
  };
  for (const auto& [label, name] : cases) EXPECT_EQ(to_product_backend_label(label), name);
}

TEST(ProductWording, AnInstallersResultStandsAloneWhereItSaysEnough) {
  const char* missing = "環境未就緒：缺少 interception.dll";
  EXPECT_EQ(merge_install_status(true, "高相容輸入模式安裝程序已完成（請重新開機後再診斷）", missing),
            "高相容輸入模式安裝程序已完成（請重新開機後再診斷）");
  EXPECT_EQ(merge_install_status(true, "Interception 安裝器執行失敗", missing),
            "高相容輸入模式安裝程式執行失敗 | 環境未就緒：缺少 interception.dll");
  EXPECT_EQ(merge_install_status(false, "Interception 安裝器執行失敗", missing),
            "高相容輸入模式安裝程式執行失敗");
  EXPECT_EQ(merge_install_status(true, "", missing), missing);
}

TEST(ProductWording, FeaturesStandByUnlessThereIsSomethingToRead) {
  EXPECT_EQ(idle_card_status("環境檢查完成：可送出", true), "待命");
  EXPECT_EQ(idle_card_status("環境檢查完成：可送出", false), "環境檢查完成：可送出");
  const std::string repaired =
      format_repair_status(InputBackend::SendInput, "環境檢查完成：可送出", true).text;
  EXPECT_EQ(repaired, "目前使用標準輸入模式，無需修復高相容輸入模式");
  EXPECT_EQ(idle_card_status(repaired, true), repaired);
  EXPECT_EQ(format_repair_status(InputBackend::SendInput, "環境未就緒：SendInput 初始化失敗", false),
            danger("環境未就緒：標準輸入模式 初始化失敗"));
}

}  // namespace
}  // namespace corvane
