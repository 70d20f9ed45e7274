#include "gui/tk_gui_adapter.h"

#include <utility>

#include "gui/diagnosis/diagnostics_page.h"
#include "gui/guard.h"
#include "gui/memory/memory_page.h"
#include "gui/trade_page.h"

namespace corvane {

RememberCard& TkGuiAdapter::remember_card() {
  return gui_.memory_page().remember_card();
}
OneClickCard& TkGuiAdapter::one_click_card() {
  return gui_.memory_page().one_click_card();
}
AutoClickCard& TkGuiAdapter::auto_click_card() {
  return gui_.assist_page().auto_click_card();
}
AutoSpellCard& TkGuiAdapter::auto_spell_card() {
  return gui_.assist_page().auto_spell_card();
}
AutoTypeCard& TkGuiAdapter::auto_type_card() {
  return gui_.trade_page().auto_type_card();
}
TextClickCard& TkGuiAdapter::text_click_card() {
  return gui_.diagnostics_page().text_click_card();
}
RuntimeCard& TkGuiAdapter::runtime_card() {
  return gui_.diagnostics_page().runtime_card();
}
KeyTestCard& TkGuiAdapter::key_test_card() {
  return gui_.diagnostics_page().key_test_card();
}

void TkGuiAdapter::bind_callbacks(GuiActions actions) {
  gui_.bind_callbacks(std::move(actions));
}
void TkGuiAdapter::run() {
  gui_.run();
}
void TkGuiAdapter::close() {
  post_to(&gui_, [this] { gui_.close(); });
}
void TkGuiAdapter::call_in_ui_thread(std::function<void()> callback) {
  post_to(&gui_, std::move(callback));
}
void TkGuiAdapter::trigger_auto_click_start() {
  gui_.assist_page().start_auto_click();
}
void TkGuiAdapter::trigger_auto_click_stop() {
  gui_.assist_page().stop_auto_click();
}
bool TkGuiAdapter::notify(const Notice& notice) {
  return gui_.message_boxes().notify(notice);
}
bool TkGuiAdapter::confirm(const Question& question) {
  return gui_.message_boxes().confirm(question);
}

}  // namespace corvane
