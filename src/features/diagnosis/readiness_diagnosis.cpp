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
      repair_(services,
              {.feature = Feature::DriverRepair,
               .thread_name = "remember-location-runtime-repair",
               .failure = danger("修復失敗"),
               .ends_by_escape = false,
               .sends_input = false},
              *this),
      install_(services,
               {.feature = Feature::DriverInstall,
                .thread_name = "remember-location-runtime-install",
                .failure = danger("安裝失敗"),
                .ends_by_escape = false,
                .sends_input = false},
               *this) {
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
  start(repair_, warning("修復中"), &InputReadiness::repair);
}

void ReadinessDiagnosis::install_interception() {
  start(install_, warning("安裝中"), &InputReadiness::install);
}

void ReadinessDiagnosis::start(FeatureRun& run, Status status, Action action) {
  run.start(std::move(status), [this, action](const RunStop& stop, const auto&) {
    (readiness_.*action)([this](const Notice& notice) { return window_.notify(notice); }, stop.token());
    return stop.requested() ? info("待命") : readiness_.last_report()->card_status;
  });
}

void ReadinessDiagnosis::show_report(const ReadinessReport& report) {
  show_on_card(report);
  if (guard_.operations_are_idle()) {
    const auto& [text, color] = report.card_status;
    const bool ready = report.status.ready;
    guard_.show_on_operations({idle_card_status(text, ready), ready ? TextColor::Info : color});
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
  show({report.card_status, repair_.running() || install_.running()});
}

void ReadinessDiagnosis::show(CardState state) {
  shown_.status = std::move(state.status);
  shown_.repairing = state.running;
  card_.show(shown_);
}

}  // namespace corvane
