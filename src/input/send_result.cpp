#include "input/send_result.h"

#include <fmt/format.h>

#include <chrono>

#include "base/timed_wait.h"
#include "input/backend_names.h"
#include "log/logger.h"

namespace corvane {

using namespace std::chrono_literals;

bool passes_by_itself(SendResult result) {
  return result >= SendResult::ControlHeld;
}

std::string_view obstacle_text(SendResult result) {
  switch (result) {
    case SendResult::Ok:
    case SendResult::Refused:
    case SendResult::Missed:
    case SendResult::Stopped:
      return {};
    case SendResult::NoGameWindow:
      return "找不到遊戲視窗";
    case SendResult::NotInFront:
      return "前景鎖定失敗";
    case SendResult::NotResponding:
      return "遊戲沒有回應";
    case SendResult::Covered:
      return "點擊位置被遮住或在畫面外，請把面板移開";
    case SendResult::ClipboardRefused:
      return "寫入剪貼簿失敗";
    case SendResult::ControlHeld:
      return "請放開 Ctrl 鍵";
    case SendResult::AltHeld:
      return "請放開 Alt 鍵";
    case SendResult::SuperHeld:
      return "請放開 Super 鍵";
    case SendResult::WindowDragged:
      return "正在拖曳視窗";
    case SendResult::ListOpen:
      return "請先關閉面板上展開的清單";
    case SendResult::ButtonHeld:
      return "請放開滑鼠左鍵";
  }
  return {};
}

std::string failure_text(SendResult result, std::string_view backend_label, std::string_view refused) {
  const std::string_view obstacle = obstacle_text(result);
  return obstacle.empty() ? fmt::format("{} {}", to_product_backend_label(backend_label), refused)
                          : std::string(obstacle);
}

SendResult wait_for_way(const Way& way, const std::stop_token& stop) {
  constexpr auto PATIENCE = 2s;
  const auto end = std::chrono::steady_clock::now() + PATIENCE;
  for (;;) {
    if (stop.stop_requested()) return SendResult::Stopped;
    const SendResult result = way();
    if (!passes_by_itself(result)) return result;
    if (std::chrono::steady_clock::now() >= end) {
      logging::root.warning("未送出：{}", obstacle_text(result));
      return result;
    }
    if (!wait_for(stop, 10ms)) return SendResult::Stopped;
  }
}

}  // namespace corvane
