#pragma once

#include <functional>
#include <set>
#include <string>
#include <vector>

#include "features/status_card.h"
#include "settings/config_value.h"

namespace corvane {

// What a one-click run starts with. Indices are a location's number in its whole list, from 1.
struct OneClickStart {
  int start_index = 1;
  std::set<int> selected_indices = {};
};

// "一鍵話卷記憶": runs over a list of locations.
class OneClickCard : public StatusCard {
 public:
  struct Actions {
    std::function<void(const std::string& profile_label)> load_points;
    std::function<void(const OneClickStart& start)> start;
    std::function<void()> stop;
  };
  virtual void bind(Actions actions) = 0;

  // Shows `selected`, or the first label when it isn't listed.
  virtual void show_profiles(std::vector<std::string> labels, std::string selected) = 0;
  // Each point is a location's number and name, such as "007 話島-中央". The selection last made for
  // the profile comes back; without one, every location is selected.
  virtual void show_points(std::vector<std::string> points, std::string profile_label) = 0;
  virtual void show_progress(int current_index, int total, std::string name, std::string stage) = 0;
};

// "一鍵話卷記憶速度調整": the time between the steps of a run.
class OneClickSpeedCard {
 public:
  virtual ~OneClickSpeedCard() = default;
  struct Actions {
    // False when the settings file didn't take it: it holds for this run of the program only.
    std::function<bool(const ConfigValue& interval_ms)> set_interval;
  };
  virtual void bind(Actions actions) = 0;
  virtual void show_interval(int interval_ms) = 0;
};

}  // namespace corvane
