#include "screen/reader/game_view.h"

#include <cstdint>
#include <limits>
#include <memory>
#include <utility>

#include "game/game_window.h"
#include "platform/screen_camera.h"
#include "platform/window_calls.h"
#include "screen/game_picture.h"

namespace corvane {
namespace {

constexpr std::string_view NO_INPUT = "執行中（擷取成功但無可用 OCR 輸入）";

}  // namespace

DesktopView open_desktop_view(const ConfigManager& settings) {
  const std::shared_ptr<platform::ScreenCamera> camera = open_camera();
  const auto search = read_screen_info_window_search(settings);
  return {.find_game_window = [search] { return find_window_rect(search); },
          .measure_again = [](const WindowRecord& game) { return measure_window(game.handle); },
          .window_in_front = get_foreground_window_handle,
          .bring_to_front =
              [](const WindowRecord& game, const std::stop_token& stop) {
                ensure_window_foreground(game.handle, 3, 80, stop);
              },
          .take_game_picture =
              [camera](const WindowRecord& game) {
                // In its place stands whatever lies behind it.
                return platform::IsIconic(game.handle) ? Picture() : take_game_picture(*camera, game);
              },
          .take_screen_picture =
              [camera] {
                constexpr int EVERYTHING = std::numeric_limits<std::int16_t>::max();
                auto screen = camera->take({0, 0, EVERYTHING, EVERYTHING});
                return screen ? Picture(screen->width, screen->height, 3, std::move(screen->pixels))
                              : Picture();
              }};
}

GameView::GameView(const ReaderSettings& settings, DesktopView desktop, SteadyNow now)
    : settings_(settings), desktop_(std::move(desktop)), now_(std::move(now)) {}

GameFrame GameView::take() {
  if (!settings_.only_game_window) {
    Picture screen = desktop_.take_screen_picture();
    return screen.empty() ? GameFrame{{}, NO_INPUT} : GameFrame{std::move(screen)};
  }
  follow_window();
  if (!window_) return {{}, "執行中（等待遊戲視窗）"};
  if (settings_.pause_when_not_in_front) {
    const WindowHandle in_front = desktop_.window_in_front();
    if (in_front != platform::NO_WINDOW && in_front != window_->handle) {
      return {{}, "執行中（遊戲不在前景，已暫停讀取）"};
    }
  }
  Picture frame = desktop_.take_game_picture(*window_);
  return frame.empty() ? GameFrame{{}, "執行中（找不到可用遊戲畫面區域）"} : GameFrame{std::move(frame)};
}

// Searching all windows is for now and then; but where the game was a moment ago, another window may be.
void GameView::follow_window() {
  if (window_) window_ = desktop_.measure_again(*window_);
  const auto now = now_();
  if (window_ && now - looked_up_at_ < settings_.window_refresh) return;
  window_ = desktop_.find_game_window();
  looked_up_at_ = now;
}

}  // namespace corvane
