#pragma once

#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "features/points/saved_points.h"
#include "settings/config_manager.h"

namespace corvane {

// The saved points and the current one, the last that was captured, applied or clicked, as the settings keep
// them. Any thread may read and change them: each call is one step.
class PointBook {
 public:
  explicit PointBook(ConfigManager& settings);

  std::vector<SavedPoint> points() const;
  std::optional<SavedPoint> find(std::string_view name) const;

  enum class Change { Kept, ForThisRun, NotFound, NameTaken };  // `ForThisRun`: the file didn't take it
  Change update(std::string_view name, const SavedPoint& changed);
  Change remove(std::string_view name);
  // Names the point, which becomes the current one, too.
  struct Added {
    std::string name;
    bool kept;
  };
  Added add(const ClickPoint& place);

  std::optional<ClickPoint> current() const;   // none: not set, or unreadable
  bool make_current(const ClickPoint& place);  // false: for this run only
  // How a new point is measured: as the current one.
  bool measures_from_window() const;

 private:
  std::vector<SavedPoint>::iterator position(std::string_view name);
  Change keep();

  ConfigManager& settings_;
  mutable std::mutex mutex_;
  std::vector<SavedPoint> points_;
};

}  // namespace corvane
