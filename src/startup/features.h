#pragma once

#include "features/diagnosis/key_diagnosis.h"
#include "features/diagnosis/runtime_card_actions.h"
#include "features/feature_guard.h"
#include "features/gui_port.h"
#include "features/memory/one_click_memory.h"
#include "features/memory/remember_command.h"
#include "game/game_window.h"
#include "readiness/input_runtime.h"
#include "settings/config_manager.h"

namespace corvane {

// All features, each with what it needs. A new one is a member here, with its actions in `actions`.
class Features {
 public:
  // Everything passed by reference has to outlive this.
  Features(ConfigManager& settings, InputRuntime& runtime, GuiPort& gui, OneClickTiming one_click_timing);

  // What the window calls when the player acts.
  GuiActions actions();
  // Before the window opens.
  void show_initial_state();

  // After the window has closed: every worker is asked to stop, then waited for; then all keys are let go
  // of. False when a thread still hangs.
  bool shut_down();

 private:
  bool change_setting(const std::string& key, const ConfigValue& value);

  ConfigManager& settings_;
  InputRuntime& runtime_;
  FeatureGuard guard_;
  GameWindow game_;
  const ChatSendSettings chat_;
  RememberCommand remember_command_;
  OneClickMemory one_click_memory_;
  RuntimeCardActions runtime_card_;
  KeyDiagnosis key_diagnosis_;
};

}  // namespace corvane
