#pragma once

#include <optional>
#include <set>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "base/status.h"
#include "features/memory/profiles.h"

// The list of locations that a one-click run works through: where it comes from, how the window names its
// entries, and which of them a run takes. A task keeps its number in the whole list everywhere.
namespace corvane {

// The places in the list are noted for a game window of this size.
inline constexpr int ONE_CLICK_BASE_WIDTH = 1280;
inline constexpr int ONE_CLICK_BASE_HEIGHT = 960;

enum class OneClickAction {
  Remember,  // click the location's entry and send the remember command
  ClickOnly,
};

struct OneClickMemoryTask {
  int index;  // from 1
  std::string name;
  int x;
  int y;
  bool relative_to_window;  // to the game's client area; otherwise on the screen
  OneClickAction action;
  bool operator==(const OneClickMemoryTask&) const = default;
};

// Entries such as "滾動軸拉到最下" move the scroll's list: they are clicked and name no location.
bool is_one_click_scroll_only_task(std::string_view name);

std::vector<OneClickMemoryTask> load_one_click_tasks_from_embedded(std::string_view profile_label);

// A location file has a line for each location: name, x, y and "relative" or "absolute", with tabs
// between them; "#" begins a comment. None when there is no such file; throws, in the player's words, at
// the first line that is wrong.
std::optional<std::vector<OneClickMemoryTask>> load_one_click_tasks_from_file(const std::string& path);

struct ProfileTasks {
  std::vector<OneClickMemoryTask> tasks;  // empty when it didn't work
  Status status;                          // for the player
};
ProfileTasks load_one_click_profile_tasks(const OneClickProfileDefinition& profile);

// "007 話島-中央": the window reads the number back from the front.
std::vector<std::string> build_one_click_start_options(std::span<const OneClickMemoryTask> tasks);

// The tasks from `start_index` on, in their order. An empty selection means all of them.
std::vector<OneClickMemoryTask> plan_one_click_execution_tasks(std::span<const OneClickMemoryTask> tasks,
                                                               int start_index,
                                                               const std::set<int>& selected_indices);

}  // namespace corvane
