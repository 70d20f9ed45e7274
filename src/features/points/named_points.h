#pragma once

#include <filesystem>
#include <string>

#include "base/paths.h"
#include "features/feature_run.h"
#include "features/points/point_book.h"
#include "features/points/points_card.h"

namespace corvane {

// Saves places of the screen under names, and clicks them.
class NamedPoints {
 public:
  // Lists for others are written into `export_folder`.
  NamedPoints(const FeatureServices& services, PointsCard& card,
              std::filesystem::path export_folder = get_runtime_dir());

  void click(const std::string& name);
  // Takes the place that the pointer has in three seconds.
  void capture();
  void apply(const std::string& name);
  void update(const std::string& name, const SavedPoint& changed);
  void remove(const std::string& name);
  void export_all();

 private:
  // Saves the pointer's place and answers what the card says of it.
  Status take_pointer();
  // The points stay as they are during a one-click run; `action` names what was refused.
  bool one_click_runs(const char* action);
  void show_change(PointBook::Change change, const char* action, const std::string& name,
                   const std::string& selected);
  void say(Status status);

  FeatureGuard& guard_;
  InputReadiness& readiness_;
  ConfigManager& settings_;
  const GameDesktop game_;
  PointsCard& card_;
  const std::filesystem::path export_folder_;
  PointBook book_;
  // A capture on the card whose state is that of a click.
  class CapturingCard final : public StatusCard {
   public:
    explicit CapturingCard(NamedPoints& points) : points_(points) {}
    void show(CardState state) override;

   private:
    NamedPoints& points_;
  } capturing_card_{*this};
  FeatureRun click_;  // these last: their threads use all of the above
  FeatureRun capture_;
};

}  // namespace corvane
