#pragma once

#include <thread>

#include "features/feature_guard.h"
#include "features/gui_port.h"
#include "features/worker.h"
#include "readiness/input_runtime.h"

namespace corvane {

// The runtime card: diagnose, install and repair, and every report of the runtime shown there and on the
// features' status lines. Made on the window's thread; has to outlive every thread that uses the runtime.
class RuntimeCardActions {
 public:
  RuntimeCardActions(InputRuntime& runtime, GuiPort& gui, FeatureGuard& guard);

  // On the window's thread. An error of the diagnosis reaches the caller.
  void on_ui_runtime_diagnose();
  void on_ui_runtime_repair();
  void on_ui_runtime_install_interception();

 private:
  using Action = void (InputRuntime::*)(const ShowNotice&, std::stop_token);
  bool start(Feature feature, Worker& worker, Action action, const char* failure);
  void show_running();
  void show(const RuntimeReport& report);
  void show_on_card(const RuntimeReport& report);
  void show_on_features(const RuntimeReport& report);

  InputRuntime& runtime_;
  GuiPort& gui_;
  FeatureGuard& guard_;
  const std::thread::id window_thread_ = std::this_thread::get_id();
  Worker repair_;
  Worker install_;
};

}  // namespace corvane
