#include "readiness/product_wording.h"

#include <algorithm>
#include <span>

#include "base/text_utils.h"
#include "input/backend_names.h"

namespace corvane {
namespace {

// An installer's result that says all there is to say.
constexpr std::string_view TERMINAL_MARKERS[] = {"無需安裝 Interception", "無需安裝高相容輸入模式",
                                                 "請重新開機", "環境已就緒"};

// What a player has to read although input is ready.
constexpr std::string_view SPECIAL_MARKERS[] = {"無需修復高相容輸入模式",
                                                "無需安裝高相容輸入模式",
                                                "請重新開機",
                                                "環境已就緒",
                                                "高相容輸入模式安裝程序已完成",
                                                "高相容輸入模式安裝程式回傳非 0，但環境已就緒"};

bool contains_any(std::string_view text, std::span<const std::string_view> markers) {
  return std::ranges::any_of(markers, [&](auto marker) { return text.find(marker) != text.npos; });
}

}  // namespace

Status format_repair_status(std::optional<InputBackend> backend, std::string_view readiness_status,
                            bool ready) {
  if (ready && backend == InputBackend::SendInput)
    return info("目前使用標準輸入模式，無需修復高相容輸入模式");
  if (ready && backend == InputBackend::Vhf)
    return info("目前使用 ARM64 相容輸入模式，無需修復高相容輸入模式");
  return {to_product_status(readiness_status), ready ? TextColor::Success : TextColor::Danger};
}

std::string merge_install_status(bool ok, std::string_view install_status,
                                 std::string_view readiness_status) {
  const std::string primary = trim(install_status);
  const std::string secondary = trim(readiness_status);
  if (primary.empty()) return to_product_status(secondary);
  if (secondary.empty() || !ok || primary == secondary || contains_any(primary, TERMINAL_MARKERS)) {
    return to_product_status(primary);
  }
  return to_product_status(primary) + " | " + to_product_status(secondary);
}

std::string idle_card_status(std::string_view readiness_status, bool ready) {
  std::string text = to_product_status(readiness_status);
  return ready && !contains_any(text, SPECIAL_MARKERS) ? "待命" : text;
}

}  // namespace corvane
