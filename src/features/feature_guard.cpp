#include "features/feature_guard.h"

#include <fmt/format.h>

#include <algorithm>

namespace corvane {
namespace {

using enum TextColor;

struct Wording {
  std::string_view text = {};
  TextColor color = Danger;
};
struct Words {
  Wording refused;        // what a start that is refused begins with
  std::string_view name;  // as others are told what they have to wait for
  Wording again;          // to whoever starts it twice; without a text: say nothing
  bool is_operation;      // works with the input for long: readiness isn't rebuilt meanwhile
};

// A switch, so that the compiler names a feature that is missing.
Words words_of(Feature feature) {
  switch (feature) {
    case Feature::RememberCommand:
      return {{"送出失敗"}, "記憶地點送出", {"送出中", Warning}, true};
    case Feature::PointClick:
      return {{"點擊失敗"}, "文字搜尋點擊", {"點擊中", Warning}, true};
    case Feature::CapturePoint:
      return {{"擷取失敗"}, "座標擷取", {}, true};
    case Feature::OneClickMemory:
      return {{"啟動失敗"}, "一鍵記憶", {"執行中", Warning}, true};
    case Feature::AutoClick:
      return {{"啟動失敗", Warning}, "左鍵連點", {"左鍵連點中", Warning}, true};
    case Feature::AutoType:
      return {{}, "", {"自動說話已在執行中", Warning}, true};
    case Feature::QuickPhrase:
      return {{"送出失敗"}, "", {"快捷話術送出中", Info}, false};
    case Feature::LeaveParty:
      return {{"退隊失敗"}, "", {"退隊執行中，請稍候", Warning}, false};
    case Feature::AutoSpell:
      return {{"啟動失敗"}, "自動施法", {"自動施法中", Warning}, true};
    case Feature::HoldF4:
      return {{"啟動失敗", Info}, "按住 F4", {}, false};
    case Feature::DriverRepair:
      return {{"修復失敗"}, "", {"修復中", Warning}, false};
    case Feature::DriverInstall:
      return {{"安裝失敗"}, "", {"安裝中", Warning}, false};
    case Feature::KeyDiagnosis:
      return {{}, "", {"診斷正在執行中，請稍候", Info}, false};
    case Feature::ScreenReader:
      return {{}, "", {"讀取中", Success}, false};
    case Feature::RegionTools:
      return {{}, "", {}, false};
  }
  return {};
}

// A pair that isn't named may run side by side. Of several reasons the player is told the first.
struct Pair {
  Feature one;
  Feature other;
};
constexpr Pair EXCLUSIVE[] = {
    {Feature::OneClickMemory, Feature::RememberCommand},
    {Feature::OneClickMemory, Feature::PointClick},
    {Feature::OneClickMemory, Feature::CapturePoint},
    {Feature::AutoClick, Feature::OneClickMemory},
    {Feature::AutoClick, Feature::PointClick},
    {Feature::AutoClick, Feature::CapturePoint},
    {Feature::AutoClick, Feature::RememberCommand},
    {Feature::AutoSpell, Feature::OneClickMemory},
    {Feature::AutoSpell, Feature::PointClick},
    {Feature::AutoSpell, Feature::CapturePoint},
    {Feature::AutoSpell, Feature::RememberCommand},
    {Feature::AutoSpell, Feature::AutoClick},
    {Feature::HoldF4, Feature::AutoSpell},
    {Feature::HoldF4, Feature::OneClickMemory},
    {Feature::RememberCommand, Feature::PointClick},
};
// The first doesn't start beside the second, but the second does beside the first.
constexpr Pair WAITING[] = {
    {Feature::HoldF4, Feature::PointClick},      {Feature::HoldF4, Feature::CapturePoint},
    {Feature::HoldF4, Feature::RememberCommand}, {Feature::QuickPhrase, Feature::AutoClick},
    {Feature::QuickPhrase, Feature::AutoSpell},  {Feature::QuickPhrase, Feature::RememberCommand},
    {Feature::QuickPhrase, Feature::PointClick}, {Feature::LeaveParty, Feature::AutoClick},
    {Feature::LeaveParty, Feature::AutoSpell},   {Feature::LeaveParty, Feature::RememberCommand},
};

Status refuse(Feature starting, std::string_view reason) {
  const auto [text, color] = words_of(starting).refused;
  return {fmt::format("{}：{}", text, reason), color};
}

Status refuse_beside(Feature starting, Feature running) {
  // The one-click card calls the click on a saved point by another name.
  const bool click = starting == Feature::OneClickMemory && running == Feature::PointClick;
  return refuse(starting, fmt::format("{}執行中", click ? "左鍵點擊" : words_of(running).name));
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

std::optional<Status> FeatureGuard::refusal(Feature starting) const {
  for (const auto& [one, other] : EXCLUSIVE) {
    if (starting == one && running(other)) return refuse_beside(starting, other);
    if (starting == other && running(one)) return refuse_beside(starting, one);
  }
  for (const auto& [waiting, other] : WAITING) {
    if (starting == waiting && running(other)) return refuse_beside(starting, other);
  }
  if (running(starting)) {
    const auto [text, color] = words_of(starting).again;
    return Status{std::string(text), color};
  }
  if (would_disturb(starting)) return refuse(starting, "請先停止目前執行中的功能");
  return std::nullopt;
}

// A repair may replace the sender under whoever uses it; an installation doesn't wait for the short helpers.
bool FeatureGuard::would_disturb(Feature starting) const {
  if (starting != Feature::DriverRepair && starting != Feature::DriverInstall) return false;
  const bool helps =
      running(Feature::HoldF4) || running(Feature::QuickPhrase) || running(Feature::LeaveParty);
  return !operations_are_idle() || (starting == Feature::DriverRepair && helps);
}

bool FeatureGuard::running(Feature feature) const {
  const auto watched = watched_.find(feature);
  return watched != watched_.end() && watched->second.worker->running();
}

bool FeatureGuard::operations_are_idle() const {
  return std::ranges::none_of(watched_, [](const auto& entry) {
    const auto& [feature, watched] = entry;
    return words_of(feature).is_operation && watched.worker->running();
  });
}

void FeatureGuard::show_on_operations(const Status& status) const {
  for (const auto& [feature, watched] : watched_) {
    if (words_of(feature).is_operation && watched.card) watched.card->show({status});
  }
}

}  // namespace corvane
