#include "features/points/point_book.h"

#include <algorithm>
#include <utility>

#include "log/logger.h"
#include "settings/lenient_values.h"

namespace corvane {
namespace {

constexpr const char* POINTS_KEY = "text_click.saved_points";
constexpr const char* X_KEY = "text_click.fixed_point.x";
constexpr const char* Y_KEY = "text_click.fixed_point.y";
constexpr const char* RELATIVE_KEY = "text_click.fixed_point.relative_to_window";

SettingUpdates as_current(const ClickPoint& place) {
  return {{X_KEY, place.x},
          {Y_KEY, place.y},
          {RELATIVE_KEY, place.relative_to_window},
          {"text_click.method", "fixed_point"}};
}

}  // namespace

PointBook::PointBook(ConfigManager& settings)
    : settings_(settings), points_(read_saved_points(settings.get(POINTS_KEY, ConfigValue()))) {}

std::vector<SavedPoint> PointBook::points() const {
  std::lock_guard lock(mutex_);
  return points_;
}

std::optional<SavedPoint> PointBook::find(std::string_view name) const {
  std::lock_guard lock(mutex_);
  const auto found = std::ranges::find(points_, name, &SavedPoint::name);
  return found == points_.end() ? std::nullopt : std::optional(*found);
}

PointBook::Change PointBook::update(std::string_view name, const SavedPoint& changed) {
  std::lock_guard lock(mutex_);
  const auto point = position(name);
  if (point == points_.end()) return Change::NotFound;
  if (changed.name != name && position(changed.name) != points_.end()) return Change::NameTaken;
  *point = changed;
  return keep();
}

PointBook::Change PointBook::remove(std::string_view name) {
  std::lock_guard lock(mutex_);
  const auto point = position(name);
  if (point == points_.end()) return Change::NotFound;
  points_.erase(point);
  return keep();
}

PointBook::Added PointBook::add(const ClickPoint& place) {
  std::lock_guard lock(mutex_);
  points_.push_back({next_point_name(points_), place});
  SettingUpdates updates = as_current(place);
  updates.emplace_back(POINTS_KEY, to_setting(points_));
  return {points_.back().name, settings_.store(updates)};
}

std::optional<ClickPoint> PointBook::current() const {
  std::lock_guard lock(mutex_);
  const auto x = read_int(settings_.get(X_KEY, 0));
  const auto y = read_int(settings_.get(Y_KEY, 0));
  if (!x || !y) {
    logging::root.warning("text_click.fixed_point 的座標無法讀取，視為未設定");
    return std::nullopt;
  }
  const ClickPoint point{*x, *y, read_truth(settings_.get(RELATIVE_KEY, true))};
  return point.is_set() ? std::optional(point) : std::nullopt;
}

bool PointBook::make_current(const ClickPoint& place) {
  std::lock_guard lock(mutex_);
  return settings_.store(as_current(place));
}

bool PointBook::measures_from_window() const {
  return read_truth(settings_.get(RELATIVE_KEY, true));
}

std::vector<SavedPoint>::iterator PointBook::position(std::string_view name) {
  return std::ranges::find(points_, name, &SavedPoint::name);
}

PointBook::Change PointBook::keep() {
  return settings_.store({{POINTS_KEY, to_setting(points_)}}) ? Change::Kept : Change::ForThisRun;
}

}  // namespace corvane
