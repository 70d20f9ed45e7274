#pragma once

#include <functional>
#include <string>

#include "features/assist_cards.h"
#include "features/diagnosis/diagnosis_cards.h"
#include "features/memory/memory_cards.h"
#include "features/text_click_card.h"
#include "features/trade_cards.h"
#include "readiness/notice.h"
#include "settings/config_value.h"

// The window as the features see it. Cards show what a feature reports: every method of a card may be
// called from any thread, returns at once and takes effect in the order of the calls. Actions are what
// the player does: they are called on the window's thread.
namespace corvane {

// All that the window reports, page by page. An action left empty shows its "未綁定…" text.
struct GuiActions {
  MemoryActions memory;
  AutoClickActions auto_click;
  RuntimeActions runtime;
  KeyTestActions key_test;

  // A setting that the player changed, by its dotted key. True when the settings file keeps it too;
  // false when it holds for this run only.
  std::function<bool(const std::string& key, const ConfigValue& value)> setting_change;
  std::function<void()> about_open_website;
};

class GuiPort {
 public:
  virtual ~GuiPort() = default;

  virtual RememberCard& remember_card() = 0;
  virtual OneClickCard& one_click_card() = 0;
  virtual AutoClickCard& auto_click_card() = 0;
  virtual AutoSpellCard& auto_spell_card() = 0;
  virtual AutoTypeCard& auto_type_card() = 0;
  virtual TextClickCard& text_click_card() = 0;
  virtual RuntimeCard& runtime_card() = 0;
  virtual KeyTestCard& key_test_card() = 0;

  // Once, before `run`.
  virtual void bind_callbacks(GuiActions actions) = 0;

  // Shows the window; returns when it is closed. On the main thread, which is the window's thread.
  virtual void run() = 0;
  // From any thread: ends `run` as the player's own closing does.
  virtual void close() = 0;

  // From any thread: runs the callback later, once, on the window's thread.
  virtual void call_in_ui_thread(std::function<void()> callback) = 0;

  // As the window's own auto-click controls do. On the window's thread.
  virtual void trigger_auto_click_start() = 0;
  virtual void trigger_auto_click_stop() = 0;

  // Boxes over the window, from any thread. The caller waits for the player; a worker waits alone, the
  // window stays usable. When the window closes meanwhile, a question counts as declined
  // and a notice answers false.
  virtual bool notify(const Notice& notice) = 0;
  virtual bool confirm(const Question& question) = 0;
};

}  // namespace corvane
