#include "features/diagnosis/runtime_card_actions.h"

#include "input/backend_names.h"
#include "readiness/product_wording.h"
#include "readiness/status_texts.h"

namespace corvane {

RuntimeCardActions::RuntimeCardActions(InputRuntime& runtime, GuiPort& gui, FeatureGuard& guard)
    : runtime_(runtime),
      gui_(gui),
      guard_(guard),
      repair_("remember-location-runtime-repair", std::bind_front(&GuiPort::call_in_ui_thread, &gui)),
      install_("remember-location-runtime-install", std::bind_front(&GuiPort::call_in_ui_thread, &gui)) {
  guard.watch(Feature::RuntimeRepair, repair_);
  guard.watch(Feature::RuntimeInstall, install_);
  runtime.on_report([this](const RuntimeReport& report) {
    // Features start on the window's thread: only there "nothing is running" stays true while it is used.
    if (std::this_thread::get_id() == window_thread_) return show(report);
    // By then there may be a newer one, shown already.
    gui_.call_in_ui_thread([this] { show(*runtime_.last_report()); });
  });
  if (const auto report = runtime.last_report()) show(*report);
}

void RuntimeCardActions::on_ui_runtime_diagnose() {
  runtime_.diagnose();
}

void RuntimeCardActions::on_ui_runtime_repair() {
  if (start(Feature::RuntimeRepair, repair_, &InputRuntime::repair, "修復失敗")) {
    gui_.runtime_card().update_runtime_diagnostic_status("修復中");
  }
}

void RuntimeCardActions::on_ui_runtime_install_interception() {
  start(Feature::RuntimeInstall, install_, &InputRuntime::install, "安裝失敗");
}

bool RuntimeCardActions::start(Feature feature, Worker& worker, Action action, const char* failure) {
  if (const auto refusal = guard_.refusal(feature)) {
    gui_.runtime_card().update_runtime_diagnostic_status(std::string(refusal->text));
    return false;
  }
  worker.start(
      [this, action](std::stop_token stop) {
        (runtime_.*action)([this](const Notice& notice) { return gui_.notify(notice); }, stop);
        return [this] { show_running(); };
      },
      [this, failure] {
        gui_.runtime_card().update_runtime_diagnostic_status(failure);
        show_running();
      });
  show_running();
  return true;
}

// One mark for both actions: it ends with the last of them.
void RuntimeCardActions::show_running() {
  gui_.runtime_card().set_runtime_repair_running(repair_.running() || install_.running());
}

void RuntimeCardActions::show(const RuntimeReport& report) {
  show_on_card(report);
  if (guard_.operations_are_idle()) show_on_features(report);
}

void RuntimeCardActions::show_on_card(const RuntimeReport& report) {
  std::string details = build_runtime_diagnostic_details(report.diagnostics);
  if (!report.detail_suffix.empty()) details += "\n" + report.detail_suffix;
  RuntimeCard& card = gui_.runtime_card();
  card.update_runtime_diagnostic_status(report.card_text);
  card.update_runtime_diagnostic_details(std::move(details));
  if (report.diagnostics.effective_backend) card.update_backend_type(*report.diagnostics.effective_backend);
}

void RuntimeCardActions::show_on_features(const RuntimeReport& report) {
  const std::string text = resolve_runtime_panel_status(report.card_text, report.status.ready);
  gui_.remember_card().update_remember_command_status(text);
  gui_.text_click_card().update_text_click_status(text);
  gui_.one_click_card().update_one_click_status(text);
  gui_.auto_click_card().update_auto_click_status(text);
  gui_.auto_spell_card().update_auto_spell_status(text);
  gui_.auto_type_card().update_auto_type_status(text);
}

}  // namespace corvane
