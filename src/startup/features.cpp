#include "startup/features.h"

#include <chrono>
#include <functional>
#include <string_view>
#include <utility>

#include "base/text_utils.h"
#include "features/chat/chat_templates.h"
#include "features/spell/spell_settings.h"
#include "log/logger.h"
#include "startup/public_website.h"

namespace corvane {
namespace {

constexpr std::string_view ONE_CLICK_INTERVAL_KEY = "one_click_memory.action_interval_ms";

void guarded(std::string_view step, const std::function<void()>& action) {
  try {
    action();
  } catch (...) {
    logging::root.exception("關閉程式時發生錯誤: {}", step);
  }
}

}  // namespace

Features::Features(ConfigManager& settings, InputRuntime& runtime, GuiPort& gui,
                   OneClickTiming one_click_timing)
    : settings_(settings),
      runtime_(runtime),
      game_(read_game_window_search(settings)),
      chat_(read_chat_send_settings(settings)),
      remember_command_(runtime, guard_, game_desktop(game_), chat_, gui.remember_card(),
                        gui.text_click_card(), std::bind_front(&GuiPort::call_in_ui_thread, &gui)),
      one_click_memory_(
          settings, runtime, guard_, game_desktop(game_), chat_, one_click_timing, gui.one_click_card(),
          gui.remember_card(), [&gui](const Question& question) { return gui.confirm(question); },
          std::bind_front(&GuiPort::call_in_ui_thread, &gui)),
      runtime_card_(runtime, gui, guard_),
      key_diagnosis_(gui, guard_) {}

GuiActions Features::actions() {
  GuiActions actions;
  actions.memory = {
      .send_remember_command =
          [this](const std::string& command) { remember_command_.on_ui_send_remember_command(command); },
      .load_one_click_points =
          [this](const std::string& label) { one_click_memory_.on_ui_load_one_click_points(label); },
      .start_one_click_memory =
          [this](const OneClickStart& start) { one_click_memory_.on_ui_start_one_click_memory(start); },
      .stop_one_click_memory = [this] { one_click_memory_.on_ui_stop_one_click_memory(); },
  };
  actions.runtime = {
      .diagnose = [this] { runtime_card_.on_ui_runtime_diagnose(); },
      .install_interception = [this] { runtime_card_.on_ui_runtime_install_interception(); },
      .repair = [this] { runtime_card_.on_ui_runtime_repair(); },
  };
  actions.key_test.diagnose_key_methods = [this](const std::string& key, std::chrono::milliseconds hold) {
    key_diagnosis_.on_ui_diagnose_key_methods(key, hold);
  };
  actions.setting_change = [this](const std::string& key, const ConfigValue& value) {
    return change_setting(key, value);
  };
  actions.about_open_website = [this] { open_public_website(settings_); };
  return actions;
}

void Features::show_initial_state() {
  one_click_memory_.show_active_profile();

  // A fresh start puts the texts for the chat into the settings file, where players can change them.
  load_chat_templates(settings_);
  load_quick_phrases(settings_);
}

bool Features::change_setting(const std::string& key, const ConfigValue& value) {
  const std::string name = trim(key);
  if (name == ONE_CLICK_INTERVAL_KEY) return one_click_memory_.on_ui_change_interval(value);
  if (name == SPELL_STEP_DELAY_KEY) return change_spell_step_delay(settings_, value);
  return true;  // the window alone knows what to do with the others
}

bool Features::shut_down() {
  const std::vector<Worker*> workers = guard_.workers();
  for (Worker* worker : workers) guarded(worker->name(), [worker] { worker->request_stop(); });
  bool all_ended = true;
  for (Worker* worker : workers) {
    guarded(worker->name(), [&] {
      if (worker->wait(std::chrono::seconds(1))) return;
      all_ended = false;
      logging::root.warning("關閉程式時仍在執行: {}", worker->name());
    });
  }
  guarded("輸入 sender", [this] { runtime_.close(); });
  return all_ended;
}

}  // namespace corvane
