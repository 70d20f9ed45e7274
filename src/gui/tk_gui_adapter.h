#pragma once

#include "features/gui_port.h"
#include "gui/bot_gui.h"

namespace corvane {

// "tk" is the name of the program's one window mode: the control panel as the features see it.
class TkGuiAdapter : public GuiPort {
 public:
  explicit TkGuiAdapter(BotGUI& gui) : gui_(gui) {}

  RememberCard& remember_card() override;
  OneClickCard& one_click_card() override;
  AutoClickCard& auto_click_card() override;
  AutoSpellCard& auto_spell_card() override;
  AutoTypeCard& auto_type_card() override;
  TextClickCard& text_click_card() override;
  RuntimeCard& runtime_card() override;
  KeyTestCard& key_test_card() override;

  void bind_callbacks(GuiActions actions) override;
  void run() override;
  void close() override;
  void call_in_ui_thread(std::function<void()> callback) override;
  void trigger_auto_click_start() override;
  void trigger_auto_click_stop() override;
  bool notify(const Notice& notice) override;
  bool confirm(const Question& question) override;

 private:
  BotGUI& gui_;
};

}  // namespace corvane
