#pragma once

#include <algorithm>
#include <optional>
#include <stop_token>
#include <string>
#include <string_view>
#include <vector>

#include "platform/window_records.h"

// Finds the game's window and brings it to the front. Keeps nothing
// between calls and may be used from every thread.
namespace corvane {

using platform::NO_WINDOW;
using platform::WindowHandle;
using platform::WinPoint;

// A coordinate from the settings, which may be any number, held where a desktop can reach.
constexpr int hold_on_desktop(int coordinate) {
  constexpr int FARTHEST = 32'767;
  return std::clamp(coordinate, -FARTHEST, FARTHEST);
}

// What a window is recognised by.
struct WindowSearch {
  std::string title;
  std::vector<std::string> fallback_keywords = {};  // good enough when no title matches
  std::vector<std::string> exclude_titles = {};
  int min_match_score = 1;
};

struct WindowRecord {
  WindowHandle handle;
  int left;  // the client area on the screen
  int top;
  int width;
  int height;
  std::string title;
  bool operator==(const WindowRecord&) const = default;
};

// All that may be meant. The first is the one whose title fits best; among equals the largest, but of several
// clients, which have the same title, the one that the player has used last.
std::vector<WindowRecord> find_windows(const WindowSearch& search);
std::optional<WindowRecord> find_window_rect(const WindowSearch& search);  // the first of them

// Where the window lies now; none once it is closed or hidden.
std::optional<WindowRecord> measure_window(WindowHandle handle);

// Smaller windows are shown while the game starts, and whoever minimises one client plays in another.
bool can_be_played(const WindowRecord& window);
// The file name of the program that shows the window; empty when that can't be known.
std::string program_name(WindowHandle handle);

std::string normalize_window_title(std::string_view title);
// 0 when nothing of the expected title is in the window's.
int window_title_match_score(std::string_view expected_title, std::string_view window_title);
// Whether the title ends in the name of a browser or a chat program that the wanted title doesn't name.
bool only_shows_the_game(std::string_view window_title, std::string_view wanted_title);
bool contains_any_keyword(std::string_view window_title, const std::vector<std::string>& keywords);

// True when the window is in front at the end. It is never resized, only brought back when minimised; the
// desktop switches to its workspace.
bool ensure_window_foreground(WindowHandle handle, int retries = 2, int wait_ms = 20,
                              const std::stop_token& stop = {});
WindowHandle get_foreground_window_handle();

}  // namespace corvane
