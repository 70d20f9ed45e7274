#pragma once

#include <functional>
#include <string>
#include <vector>

#include "features/points/saved_points.h"
#include "features/status_card.h"

namespace corvane {

// "文字搜尋點擊": the saved points, an editor for the chosen one, and a click on it. Its state runs while a
// click does.
class PointsCard : public StatusCard {
 public:
  struct Actions {
    std::function<void(const std::string& name)> click;
    std::function<void()> capture;
    std::function<void(const std::string& name)> apply;
    std::function<void(const std::string& name, const SavedPoint& changed)> update;
    std::function<void(const std::string& name)> remove;
    std::function<void()> export_all;
  };
  virtual void bind(Actions actions) = 0;

  // Chooses `selected`, or the first point when that isn't there.
  virtual void show_points(std::vector<SavedPoint> points, std::string selected) = 0;
  virtual void show_current(ClickPoint point) = 0;
  virtual void show_capturing(bool capturing) = 0;
};

}  // namespace corvane
