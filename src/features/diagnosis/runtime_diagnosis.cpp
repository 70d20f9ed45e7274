#include "features/diagnosis/runtime_diagnosis.h"

#include <utility>

#include "platform/system_calls.h"
#include "readiness/product_wording.h"
#include "readiness/status_texts.h"

namespace corvane {

RuntimeDiagnosis::RuntimeDiagnosis(const FeatureServices& services, RuntimeCard& card)
    : runtime_(services.runtime),
      guard_(services.guard),
      window_(services.window),
      card_(card),
      repair_("remember-location-runtime-repair", poster(window_)),
      install_("remember-location-runtime-install", poster(window_)) {
  guard_.watch(Feature::RuntimeRepair, repair_);
  guard_.watch(Feature::RuntimeInstall, install_);
  runtime_.on_report([this](const RuntimeReport& report) {
    // Features start on the window's thread: only there "nothing is running" stays true while it is used.
    if (std::this_thread::get_id() == window_thread_) return show_report(report);
    // By then there may be a newer one, shown already.
    window_.post([this] { show_report(*runtime_.last_report()); });
  });
  card.bind({.diagnose = [this] { diagnose(); },
             .install_interception = [this] { install_interception(); },
             .repair = [this] { repair(); }});
  if (const auto report = runtime_.last_report()) {
    // A card that has just been filled has more to tell than that all is well.
    if (report->status.ready) {
      show_on_card(*report);
    } else {
      show_report(*report);
    }
  }
}

void RuntimeDiagnosis::diagnose() {
  runtime_.diagnose();
}

void RuntimeDiagnosis::repair() {
  start(Feature::RuntimeRepair, repair_, &InputRuntime::repair, {"修復中", "修復失敗"});
}

void RuntimeDiagnosis::install_interception() {
  start(Feature::RuntimeInstall, install_, &InputRuntime::install, {"安裝中", "安裝失敗"});
}

void RuntimeDiagnosis::start(Feature feature, Worker& worker, Action action, Texts texts) {
  if (const auto refusal = guard_.refusal(feature)) return show_status(std::string(*refusal));
  worker.start(
      [this, action, texts](const std::stop_token& stop) {
        (runtime_.*action)([this](const Notice& notice) { return window_.notify(notice); }, stop);
        // Its report has been shown, unless it was stopped; the mark ends.
        return [this, texts] { show_status(shown_.status == texts.busy ? "待命" : shown_.status); };
      },
      [this, texts] { show_status(texts.failure); });
  show_status(texts.busy);
}

void RuntimeDiagnosis::show_report(const RuntimeReport& report) {
  show_on_card(report);
  if (guard_.operations_are_idle()) {
    guard_.show_on_operations(resolve_runtime_panel_status(report.card_text, report.status.ready));
  }
}

void RuntimeDiagnosis::show_on_card(const RuntimeReport& report) {
  shown_.details = build_runtime_diagnostic_details(report.diagnostics);
  if (!report.detail_suffix.empty()) shown_.details += "\n" + report.detail_suffix;
  if (!platform::environment_variable("WAYLAND_DISPLAY").empty()) {
    // There, programs see each other's keys only while one of the X11 world has the focus.
    shown_.details += "\nWayland 桌面：在其他程式中按下的 PageUp／PageDown 可能偵測不到";
  }
  if (report.diagnostics.effective_backend) shown_.backend = report.diagnostics.effective_backend;
  show_status(report.card_text);
}

void RuntimeDiagnosis::show_status(std::string status) {
  shown_.status = std::move(status);
  shown_.repairing = repair_.running() || install_.running();
  card_.show(shown_);
}

}  // namespace corvane
