#include "features/feature_guard.h"

#include <algorithm>
#include <iterator>

namespace corvane {
namespace {

struct Rule {
  Feature starting;
  Feature running;
  std::string_view text;
};

constexpr std::string_view REPAIR_REFUSED = "修復失敗：請先停止目前執行中的功能";

// The first rule that applies decides, so the order within a feature is part of what players see. A
// pair without a rule may run side by side.
constexpr Rule RULES[] = {
    {Feature::RememberCommand, Feature::OneClickMemory, "送出失敗：一鍵記憶執行中"},
    {Feature::RememberCommand, Feature::AutoClick, "送出失敗：左鍵連點執行中"},
    {Feature::RememberCommand, Feature::AutoSpell, "送出失敗：自動施法執行中"},
    {Feature::RememberCommand, Feature::PointClick, "送出失敗：文字搜尋點擊執行中"},
    {Feature::RememberCommand, Feature::RememberCommand, "送出中"},

    {Feature::PointClick, Feature::OneClickMemory, "點擊失敗：一鍵記憶執行中"},
    {Feature::PointClick, Feature::AutoClick, "點擊失敗：左鍵連點執行中"},
    {Feature::PointClick, Feature::AutoSpell, "點擊失敗：自動施法執行中"},
    {Feature::PointClick, Feature::RememberCommand, "點擊失敗：記憶地點送出執行中"},
    {Feature::PointClick, Feature::PointClick, "點擊中"},

    {Feature::CapturePoint, Feature::OneClickMemory, "擷取失敗：一鍵記憶執行中"},
    {Feature::CapturePoint, Feature::AutoClick, "擷取失敗：左鍵連點執行中"},
    {Feature::CapturePoint, Feature::AutoSpell, "擷取失敗：自動施法執行中"},
    {Feature::CapturePoint, Feature::CapturePoint, ""},

    {Feature::OneClickMemory, Feature::OneClickMemory, "執行中"},
    {Feature::OneClickMemory, Feature::RememberCommand, "啟動失敗：記憶地點送出執行中"},
    {Feature::OneClickMemory, Feature::PointClick, "啟動失敗：左鍵點擊執行中"},
    {Feature::OneClickMemory, Feature::AutoClick, "啟動失敗：左鍵連點執行中"},
    {Feature::OneClickMemory, Feature::AutoSpell, "啟動失敗：自動施法執行中"},
    {Feature::OneClickMemory, Feature::CapturePoint, "啟動失敗：座標擷取執行中"},
    {Feature::OneClickMemory, Feature::HoldF4, "啟動失敗：按住 F4 執行中"},

    {Feature::AutoClick, Feature::AutoClick, "左鍵連點中"},
    {Feature::AutoClick, Feature::OneClickMemory, "啟動失敗：一鍵記憶執行中"},
    {Feature::AutoClick, Feature::PointClick, "啟動失敗：文字搜尋點擊執行中"},
    {Feature::AutoClick, Feature::CapturePoint, "啟動失敗：座標擷取執行中"},
    {Feature::AutoClick, Feature::RememberCommand, "啟動失敗：記憶地點送出執行中"},
    {Feature::AutoClick, Feature::AutoSpell, "啟動失敗：自動施法執行中"},

    {Feature::AutoType, Feature::AutoType, "自動說話已在執行中"},

    {Feature::QuickPhrase, Feature::AutoClick, "送出失敗：左鍵連點執行中"},
    {Feature::QuickPhrase, Feature::AutoSpell, "送出失敗：自動施法執行中"},
    {Feature::QuickPhrase, Feature::RememberCommand, "送出失敗：記憶地點送出執行中"},
    {Feature::QuickPhrase, Feature::PointClick, "送出失敗：文字搜尋點擊執行中"},
    {Feature::QuickPhrase, Feature::QuickPhrase, "快捷話術送出中"},

    {Feature::LeaveParty, Feature::AutoClick, "退隊失敗：左鍵連點執行中"},
    {Feature::LeaveParty, Feature::AutoSpell, "退隊失敗：自動施法執行中"},
    {Feature::LeaveParty, Feature::RememberCommand, "退隊失敗：記憶地點送出執行中"},
    {Feature::LeaveParty, Feature::LeaveParty, "退隊執行中，請稍候"},

    {Feature::AutoSpell, Feature::AutoSpell, "自動施法中"},
    {Feature::AutoSpell, Feature::OneClickMemory, "啟動失敗：一鍵記憶執行中"},
    {Feature::AutoSpell, Feature::PointClick, "啟動失敗：文字搜尋點擊執行中"},
    {Feature::AutoSpell, Feature::CapturePoint, "啟動失敗：座標擷取執行中"},
    {Feature::AutoSpell, Feature::RememberCommand, "啟動失敗：記憶地點送出執行中"},
    {Feature::AutoSpell, Feature::AutoClick, "啟動失敗：左鍵連點執行中"},
    {Feature::AutoSpell, Feature::HoldF4, "啟動失敗：按住 F4 執行中"},

    {Feature::HoldF4, Feature::HoldF4, ""},
    {Feature::HoldF4, Feature::AutoSpell, "啟動失敗：自動施法執行中"},
    {Feature::HoldF4, Feature::OneClickMemory, "啟動失敗：一鍵記憶執行中"},
    {Feature::HoldF4, Feature::PointClick, "啟動失敗：文字搜尋點擊執行中"},
    {Feature::HoldF4, Feature::CapturePoint, "啟動失敗：座標擷取執行中"},
    {Feature::HoldF4, Feature::RememberCommand, "啟動失敗：記憶地點送出執行中"},

    {Feature::DriverRepair, Feature::DriverRepair, "修復中"},
    {Feature::DriverRepair, Feature::HoldF4, REPAIR_REFUSED},
    {Feature::DriverRepair, Feature::QuickPhrase, REPAIR_REFUSED},
    {Feature::DriverRepair, Feature::LeaveParty, REPAIR_REFUSED},
    {Feature::DriverInstall, Feature::DriverInstall, "安裝中"},
    {Feature::KeyDiagnosis, Feature::KeyDiagnosis, "診斷正在執行中，請稍候"},

    {Feature::ScreenReader, Feature::ScreenReader, "讀取中"},
    {Feature::ScreenReader, Feature::RegionTools, ""},
    {Feature::RegionTools, Feature::RegionTools, ""},
};

constexpr Feature OPERATIONS[] = {Feature::RememberCommand, Feature::PointClick, Feature::CapturePoint,
                                  Feature::OneClickMemory,  Feature::AutoClick,  Feature::AutoType,
                                  Feature::AutoSpell};

// These rebuild the sender that all operations use.
std::optional<std::string_view> refusal_beside_any_operation(Feature starting) {
  if (starting == Feature::DriverRepair) return REPAIR_REFUSED;
  if (starting == Feature::DriverInstall) return "安裝失敗：請先停止目前執行中的功能";
  return std::nullopt;
}

}  // namespace

void FeatureGuard::watch(Feature feature, Worker& worker, StatusCard* card) {
  watched_[feature] = {&worker, card};
}

std::vector<Worker*> FeatureGuard::workers() const {
  std::vector<Worker*> workers;
  for (const auto& [feature, watched] : watched_) workers.push_back(watched.worker);
  return workers;
}

std::optional<std::string_view> FeatureGuard::refusal(Feature starting) const {
  for (const Rule& rule : RULES) {
    if (rule.starting == starting && running(rule.running)) return rule.text;
  }
  if (const auto text = refusal_beside_any_operation(starting); text && !operations_are_idle()) return text;
  return std::nullopt;
}

bool FeatureGuard::running(Feature feature) const {
  const auto watched = watched_.find(feature);
  return watched != watched_.end() && watched->second.worker->running();
}

bool FeatureGuard::operations_are_idle() const {
  return std::none_of(std::begin(OPERATIONS), std::end(OPERATIONS), [this](Feature f) { return running(f); });
}

void FeatureGuard::show_on_operations(const std::string& status) const {
  for (const Feature feature : OPERATIONS) {
    const auto watched = watched_.find(feature);
    if (watched != watched_.end() && watched->second.card) watched->second.card->show({status});
  }
}

}  // namespace corvane
