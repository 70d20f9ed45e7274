#pragma once

#include <stop_token>
#include <thread>

#include "features/diagnosis/readiness_card.h"
#include "features/feature_run.h"

namespace corvane {

// The readiness card: diagnose, install and repair, and every report of the readiness shown there and on the
// idle operations' cards. Made on the window's thread; has to outlive every thread that uses the sender.
class ReadinessDiagnosis : private StatusCard {
 public:
  ReadinessDiagnosis(const FeatureServices& services, ReadinessCard& card);

  // On the window's thread. An error of the diagnosis reaches the caller.
  void diagnose();
  void repair();
  void install_interception();

 private:
  using Action = void (InputReadiness::*)(const ShowNotice&, std::stop_token);
  void start(FeatureRun& run, Status status, Action action);
  void show_report(const ReadinessReport& report);
  void show_on_card(const ReadinessReport& report);
  void show(CardState state) override;  // of a repair or an installation

  InputReadiness& readiness_;
  const FeatureGuard& guard_;
  AppWindow& window_;
  ReadinessCard& card_;
  ReadinessCardState shown_;
  const std::thread::id window_thread_ = std::this_thread::get_id();
  FeatureRun repair_;
  FeatureRun install_;
};

}  // namespace corvane
