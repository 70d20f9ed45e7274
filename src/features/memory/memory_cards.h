#pragma once

#include <functional>
#include <set>
#include <string>
#include <vector>

namespace corvane {

// What a one-click run starts with. Indices are a location's number in its whole list, from 1.
struct OneClickStart {
  int start_index = 1;
  std::set<int> selected_indices = {};
};

struct MemoryActions {
  std::function<void(std::string command)> send_remember_command;
  std::function<void(std::string profile_label)> load_one_click_points;
  std::function<void(OneClickStart start)> start_one_click_memory;
  std::function<void()> stop_one_click_memory;
};

// "快速記憶地點": one command for one location.
class RememberCard {
 public:
  virtual ~RememberCard() = default;
  virtual void update_remember_command_status(std::string text) = 0;
  virtual void set_remember_command_sending(bool sending) = 0;
};

// "一鍵話卷記憶": runs over a list of locations.
class OneClickCard {
 public:
  virtual ~OneClickCard() = default;
  // Shows `selected`, or the first label when it isn't listed.
  virtual void set_one_click_profile_options(std::vector<std::string> labels, std::string selected) = 0;
  // Each option is a location's number and name, such as "007 話島-中央". The selection last made for
  // the profile comes back; without one, every location is selected.
  virtual void set_one_click_points_options(std::vector<std::string> options, std::string profile_label) = 0;
  virtual void update_one_click_progress(int current_index, int total, std::string name,
                                         std::string state) = 0;
  virtual void update_one_click_status(std::string text) = 0;
  virtual void set_one_click_memory_running(bool running) = 0;
};

}  // namespace corvane
