#pragma once

#include <stop_token>
#include <thread>

#include "features/diagnosis/runtime_card.h"
#include "features/feature_run.h"

namespace corvane {

// The runtime card: diagnose, install and repair, and every report of the runtime shown there and on the
// idle operations' cards. Made on the window's thread; has to outlive every thread that uses the runtime.
class RuntimeDiagnosis {
 public:
  RuntimeDiagnosis(const FeatureServices& services, RuntimeCard& card);

  // On the window's thread. An error of the diagnosis reaches the caller.
  void diagnose();
  void repair();
  void install_interception();

 private:
  using Action = void (InputRuntime::*)(const ShowNotice&, std::stop_token);
  struct Texts {
    const char* busy;
    const char* failure;
  };
  void start(Feature feature, Worker& worker, Action action, Texts texts);
  void show_report(const RuntimeReport& report);
  void show_on_card(const RuntimeReport& report);
  void show_status(std::string status);

  InputRuntime& runtime_;
  FeatureGuard& guard_;
  AppWindow& window_;
  RuntimeCard& card_;
  RuntimeCardState shown_;
  const std::thread::id window_thread_ = std::this_thread::get_id();
  Worker repair_;
  Worker install_;
};

}  // namespace corvane
