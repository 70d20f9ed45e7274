#include "startup/program_folder.h"

#include <chrono>
#include <stdexcept>
#include <thread>
#include <utility>

#include "base/app_identity.h"
#include "game/window_search.h"
#include "platform/window_calls.h"

namespace corvane {
namespace {

using namespace std::chrono_literals;

constexpr auto LONGEST_CLOSING = 10s;
constexpr auto SHORTEST_RUN = 1s;  // the launcher reports an earlier end as a failure

// The control panel of the program in the folder, or a message box that it shows before there is one.
WindowHandle find_window_of_program_in(const std::filesystem::path& folder) {
  WindowHandle found = NO_WINDOW;
  platform::EnumWindows([&](WindowHandle window) {
    // By the folder: a new build may have replaced the program's file while it runs.
    const std::filesystem::path program = platform::GetWindowModuleFileName(window);
    if (program.empty() || program.parent_path() != folder) return true;
    const bool is_panel = platform::GetWindowTextW(window).starts_with(get_window_title());
    if (is_panel || found == NO_WINDOW) found = window;
    return !is_panel;
  });
  return found;
}

}  // namespace

ProgramFolder::ProgramFolder(std::filesystem::path folder) : folder_(std::move(folder)), lock_(folder_) {}

bool ProgramFolder::enter() {
  const auto end = std::chrono::steady_clock::now() + LONGEST_CLOSING;
  while (!lock_.take()) {
    if (const WindowHandle window = find_window_of_program_in(folder_); window != NO_WINDOW) {
      ensure_window_foreground(window);
      std::this_thread::sleep_for(SHORTEST_RUN);
      return false;
    }
    if (std::chrono::steady_clock::now() >= end) {
      throw std::runtime_error(
          "這個資料夾裡的程式已在執行，但這個桌面上沒有它的視窗。請先關閉它，再重新啟動。");
    }
    std::this_thread::sleep_for(50ms);
  }
  return true;
}

}  // namespace corvane
