#include "features/feature_guard.h"

#include <gtest/gtest.h>

#include <map>

#include "base/timed_wait.h"

namespace corvane {
namespace {

// Features with real workers, which run until the end of the test.
class RunningFeatures {
 public:
  explicit RunningFeatures(std::initializer_list<Feature> running) {
    for (const Feature feature : running) {
      Worker& worker = workers_.try_emplace(feature, "test", [](auto) {}).first->second;
      guard.watch(feature, worker);
      worker.start(
          [](std::stop_token stop) -> Worker::EndReport {
            EXPECT_FALSE(wait_for(stop, std::chrono::minutes(1)));
            return {};
          },
          {});
    }
  }
  FeatureGuard guard;

 private:
  std::map<Feature, Worker> workers_;
};

struct Case {
  Feature starting;
  std::initializer_list<Feature> running;
  std::optional<Status> refusal;
};

TEST(FeatureGuard, TheFirstRuleThatAppliesDecides) {
  const Case cases[] = {
      {Feature::OneClickMemory, {}, std::nullopt},
      {Feature::OneClickMemory, {Feature::AutoSpell, Feature::AutoClick}, danger("啟動失敗：左鍵連點執行中")},
      {Feature::RememberCommand, {Feature::RememberCommand}, warning("送出中")},
      {Feature::HoldF4, {Feature::HoldF4}, danger("")},
      {Feature::RememberCommand,
       {Feature::RememberCommand, Feature::PointClick},
       danger("送出失敗：文字搜尋點擊執行中")},
      {Feature::HoldF4, {Feature::OneClickMemory, Feature::AutoSpell}, info("啟動失敗：自動施法執行中")},
      // These pairs get along.
      {Feature::AutoClick, {Feature::HoldF4, Feature::AutoType, Feature::LeaveParty}, std::nullopt},
      {Feature::HoldF4, {Feature::AutoClick}, std::nullopt},
      {Feature::AutoSpell, {Feature::AutoType, Feature::LeaveParty}, std::nullopt},
      // A repair may replace the sender, so it waits for all who use one; an installation doesn't wait for
      // the short helpers.
      {Feature::DriverRepair, {Feature::HoldF4}, danger("修復失敗：請先停止目前執行中的功能")},
      {Feature::DriverRepair, {Feature::AutoType}, danger("修復失敗：請先停止目前執行中的功能")},
      {Feature::DriverInstall, {Feature::DriverInstall, Feature::AutoType}, warning("安裝中")},
      {Feature::DriverInstall, {Feature::DriverRepair, Feature::QuickPhrase, Feature::HoldF4}, std::nullopt},
  };
  for (const Case& expected : cases) {
    SCOPED_TRACE(expected.refusal.value_or(info("no refusal")).text);
    const RunningFeatures features(expected.running);
    EXPECT_EQ(features.guard.refusal(expected.starting), expected.refusal);
  }
}

}  // namespace
}  // namespace corvane
