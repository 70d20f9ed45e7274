#include "features/diagnosis/readiness_diagnosis.h"

#include <utility>

#include "platform/system_calls.h"
#include "readiness/product_wording.h"
#include "readiness/status_texts.h"

namespace corvane {

ReadinessDiagnosis::ReadinessDiagnosis(const FeatureServices& services, ReadinessCard& card)
    : readiness_(services.readiness),
      guard_(services.guard),
      window_(services.window),
      card_(card),
      repair_("remember-location-runtime-repair", poster(window_)),
      install_("remember-location-runtime-install", poster(window_)) {
  guard_.watch(Feature::DriverRepair, repair_);
  guard_.watch(Feature::DriverInstall, install_);
  readiness_.on_report([this](const ReadinessReport& report) {
    // Features start on the window's thread: only there "nothing is running" stays true while it is used.
    if (std::this_thread::get_id() == window_thread_) return show_report(report);
    // By then there may be a newer one, shown already.
    window_.post([this] { show_report(*readiness_.last_report()); });
  });
  card.bind({.diagnose = [this] { diagnose(); },
             .install_interception = [this] { install_interception(); },
             .repair = [this] { repair(); }});
  if (const auto report = readiness_.last_report()) {
    // A card that has just been filled has more to tell than that all is well.
    if (report->status.ready) {
      show_on_card(*report);
    } else {
      show_report(*report);
    }
  }
}

void ReadinessDiagnosis::diagnose() {
  readiness_.diagnose();
}

void ReadinessDiagnosis::repair() {
  start(Feature::DriverRepair, repair_, &InputReadiness::repair, {"修復中", "修復失敗"});
}

void ReadinessDiagnosis::install_interception() {
  start(Feature::DriverInstall, install_, &InputReadiness::install, {"安裝中", "安裝失敗"});
}

void ReadinessDiagnosis::start(Feature feature, Worker& worker, Action action, Texts texts) {
  if (const auto refusal = guard_.refusal(feature)) return show_status(std::string(*refusal));
  worker.start(
      [this, action, texts](const std::stop_token& stop) {
        (readiness_.*action)([this](const Notice& notice) { return window_.notify(notice); }, stop);
        // Its report has been shown, unless it was stopped; the mark ends.
        return [this, texts] { show_status(shown_.status == texts.busy ? "待命" : shown_.status); };
      },
      [this, texts] { show_status(texts.failure); });
  show_status(texts.busy);
}

void ReadinessDiagnosis::show_report(const ReadinessReport& report) {
  show_on_card(report);
  if (guard_.operations_are_idle()) {
    guard_.show_on_operations(idle_card_status(report.card_text, report.status.ready));
  }
}

void ReadinessDiagnosis::show_on_card(const ReadinessReport& report) {
  shown_.details = build_readiness_details(report.diagnostics);
  if (!report.detail_suffix.empty()) shown_.details += "\n" + report.detail_suffix;
  if (!platform::environment_variable("WAYLAND_DISPLAY").empty()) {
    // There, programs see each other's keys only while one of the X11 world has the focus.
    shown_.details += "\nWayland 桌面：在其他程式中按下的 PageUp／PageDown 可能偵測不到";
  }
  if (report.diagnostics.effective_backend) shown_.backend = report.diagnostics.effective_backend;
  show_status(report.card_text);
}

void ReadinessDiagnosis::show_status(std::string status) {
  shown_.status = std::move(status);
  shown_.repairing = repair_.running() || install_.running();
  card_.show(shown_);
}

}  // namespace corvane
