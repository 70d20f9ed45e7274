#include "startup/features.h"

#include <chrono>
#include <functional>
#include <string_view>

#include "features/chat/auto_type.h"
#include "features/chat/leave_party.h"
#include "features/chat/quick_phrase.h"
#include "features/clicks/auto_click.h"
#include "features/clicks/hold_f4.h"
#include "features/diagnosis/key_diagnosis.h"
#include "features/diagnosis/readiness_diagnosis.h"
#include "features/memory/one_click_memory.h"
#include "features/memory/remember_command.h"
#include "features/points/named_points.h"
#include "features/screen_reader/screen_info.h"
#include "features/spell/auto_spell.h"
#include "gui/panel/diagnostics_page.h"
#include "gui/panel/last_page.h"
#include "gui/panel/memory_page.h"
#include "gui/panel/trade_page.h"
#include "log/logger.h"

namespace corvane {
namespace {

void guarded(std::string_view step, const std::function<void()>& action) {
  try {
    action();
  } catch (...) {
    logging::root.exception("關閉程式時發生錯誤: {}", step);
  }
}

}  // namespace

Features::Features(ConfigManager& settings, InputReadiness& readiness, ControlPanel& panel)
    : game_(read_game_window_search(settings)),
      services_{settings,
                readiness,
                guard_,
                panel,
                game_desktop(game_, [&panel] { return panel.list_is_open(); }),
                read_chat_send_settings(settings)} {
  add<RememberCommand>(panel.memory_page().remember_card());
  add<OneClickMemory>(panel.memory_page().one_click_card(), panel.diagnostics_page().one_click_speed_card());
  add<AutoSpell>(panel.assist_page().spell_card());
  add<AutoClick>(panel.assist_page().auto_click());
  add<HoldF4>(panel.assist_page().hold_f4_card());
  auto& auto_type = add<AutoType>(panel.trade_page().auto_type_card());
  add<QuickPhrase>(panel.trade_page().quick_phrase_card(), auto_type.run());
  add<LeaveParty>(panel.trade_page().leave_party_card());
  add<NamedPoints>(panel.diagnostics_page().points_panel());
  add<KeyDiagnosis>(panel.diagnostics_page().key_test_card());
  if (ScreenInfoCard* card = panel.last_page().screen_info()) add<ScreenInfo>(*card);
  // Last: it tells all others' cards whether input is ready.
  add<ReadinessDiagnosis>(panel.diagnostics_page().readiness_card());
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
  guarded("輸入 sender", [this] { services_.readiness.close(); });
  return all_ended;
}

}  // namespace corvane
