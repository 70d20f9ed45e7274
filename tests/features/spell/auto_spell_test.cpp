#include "features/spell/auto_spell.h"

#include <gmock/gmock.h>

#include "tests/features/feature_fixture.h"
#include "tests/features/spell/recording_spell_card.h"

namespace corvane {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class AutoSpellTest : public FeatureFixture {
 protected:
  AutoSpellTest()
      : FeatureFixture(
            "input:\n"
            "  test_sequence_step_delay_sec: 0\n"
            "  auto_spell_profiles:\n"
            "  - {name: A, keys: F5 F6}\n"
            "  - {name: 累積加速(2h)-村莊, keys: F7}\n") {}

  void cast() {
    card.actions.cast();
    finish(spell.worker());
  }
  ConfigValue stored(const char* key) { return ConfigManager(settings_file).get(key, ConfigValue()); }

  RecordingSpellCard card;
  AutoSpell spell{services, card};
};

TEST_F(AutoSpellTest, CastsTheProfileThatThePlayerMade) {
  EXPECT_EQ(card.profiles(), "A* 累積加速(2h)-村莊 : F5 F6");
  card.actions.save_profile("A", " B ", "f8->對自己");
  EXPECT_EQ(card.last(), (Shown{"已更新施法方案：B"}));
  EXPECT_EQ(card.profiles(), "累積加速(2h)-村莊 B* : F8 對自己施法");
  EXPECT_EQ(stored("input.test_sequence_keys"), ConfigValue(ConfigSequence{"f8", "self_cast"}));

  card.forget();
  cast();
  EXPECT_THAT(sent(), ElementsAre("key 66", "click 1057,521"));
  EXPECT_THAT(card.statuses(), ElementsAre("自動施法中：B（隨機間隔 0.00~0.00s）", "自動施法完成"));
  EXPECT_FALSE(card.last().running);
  EXPECT_EQ(card.last_color(), TextColor::Success);
}

TEST_F(AutoSpellTest, ARefusedEditLeavesWhatThePlayerTyped) {
  card.actions.add_profile("C", "F1，F2");
  EXPECT_EQ(card.last().status, "新增失敗：按鍵順序無效");
  EXPECT_EQ(card.times_profiles_were_shown(), 1);
}

TEST_F(AutoSpellTest, SaysWhenTheFileDoesNotKeepAnEdit) {
  std::filesystem::remove(settings_file);
  std::filesystem::create_directory(settings_file);
  card.actions.delete_profile("累積加速(2h)-村莊");
  EXPECT_EQ(card.last().status, "已刪除施法方案：累積加速(2h)-村莊（僅本次有效）");
  cast();
  EXPECT_THAT(sent(), ElementsAre("key 63", "key 64"));
}

TEST_F(AutoSpellTest, RefusesBeforeAnythingIsSent) {
  settings.set("input.player_wis", "wise");
  card.actions.cast();
  EXPECT_EQ(card.last(), (Shown{"啟動失敗：設定值 input.player_wis 不是整數"}));
  settings.set("input.player_wis", 9);
  settings.set("input.haste_accumulate.buff_per_cast_seconds", 60);
  card.actions.choose_profile("累積加速(2h)-村莊");
  card.actions.cast();
  EXPECT_EQ(card.last(), (Shown{"加速累積失敗：無法建立施法計畫"}));
  EXPECT_EQ(card.last_color(), TextColor::Danger);
  EXPECT_THAT(sent(), IsEmpty());
}

TEST_F(AutoSpellTest, AHasteRunEndsWithThePlayersStop) {
  card.actions.choose_profile("累積加速(2h)-村莊");
  card.actions.cast();
  while (!card.last().status.starts_with("累積加速中：1/8")) std::this_thread::yield();
  card.actions.stop();
  finish(spell.worker());
  EXPECT_EQ(card.last(), (Shown{"已中止"}));
  EXPECT_EQ(card.last_color(), TextColor::Warning);

  card.actions.cast();
  while (!card.last().status.starts_with("累積加速中：1/8")) std::this_thread::yield();
  senders[0]->escape_down = true;
  finish(spell.worker());
  EXPECT_EQ(card.last(), (Shown{"已由 ESC 中止"}));
  EXPECT_THAT(sent(), ElementsAre("key 65", "key 65"));
}

}  // namespace
}  // namespace corvane
