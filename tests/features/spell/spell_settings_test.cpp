#include "features/spell/spell_settings.h"

#include <gmock/gmock.h>

#include "tests/support/temp_folder.h"

namespace corvane {
namespace {

using enum CastStep;
using std::chrono::milliseconds;
using std::chrono::seconds;
using testing::ElementsAre;

class SpellSettingsTest : public testing::Test {
 protected:
  ConfigManager settings(const char* text) { return ConfigManager(folder_.write("tarnwick.yaml", text)); }
  testing_support::TempFolder folder_;
};

TEST_F(SpellSettingsTest, ReadsProfilesThatPlayersWrote) {
  const ProfileBook book =
      read_profile_book(settings("input:\n"
                                 "  auto_spell_active_profile: ' 12 '\n"
                                 "  auto_spell_profiles:\n"
                                 "  - {name: ' A ', keys: F1 -> F3}\n"
                                 "  - {name: A, keys: F2}\n"
                                 "  - {name: 0, keys: F2}\n"
                                 "  - {keys: F2}\n"
                                 "  - text\n"
                                 "  - {name: 12, keys: zz}\n"));
  EXPECT_THAT(book.profiles(),
              ElementsAre(SpellProfile{"A", {F1, F3}}, SpellProfile{"12", default_cast_sequence()}));
  EXPECT_EQ(book.active().name, "12");
}

TEST_F(SpellSettingsTest, TakesOverTheOneSequenceOfOlderVersions) {
  const ProfileBook book =
      read_profile_book(settings("input: {auto_spell_profiles: {}, test_sequence_keys: F1 F3}\n"));
  EXPECT_THAT(book.profiles(), ElementsAre(SpellProfile{"預設", {F1, F3}}));
}

TEST_F(SpellSettingsTest, WritesWhatItReads) {
  ConfigManager config = settings("{}");
  const ProfileBook book({{"A", {F1}}, {"補血: #1", {F12, OnSelf, F12}}}, "補血: #1");
  EXPECT_TRUE(store_profile_book(config, book));
  const ConfigManager next_start(folder_.path() / "tarnwick.yaml");
  EXPECT_EQ(read_profile_book(next_start).profiles(), book.profiles());
  EXPECT_EQ(read_profile_book(next_start).active().name, "補血: #1");
  EXPECT_EQ(next_start.get("input.test_sequence_keys"),
            ConfigValue(ConfigSequence{"f12", "self_cast", "f12"}));
}

TEST_F(SpellSettingsTest, DelaysHaveDefaultsAndBounds) {
  const struct {
    const char* text;
    milliseconds key_hold;
    RealRange pause_sec;
  } cases[] = {
      {"{}", milliseconds(180), {0.18, 0.24}},
      {"input: {test_sequence_key_hold_ms: 5, test_sequence_step_delay_sec: 7}", milliseconds(10), {4.5, 5}},
      {"input: {test_sequence_key_hold_ms: 12.7, test_sequence_step_delay_sec: slow}",
       milliseconds(12),
       {0.18, 0.24}},
      {"input: {test_sequence_random_delay_min_sec: 2, test_sequence_random_delay_max_sec: 1}",
       milliseconds(180),
       {1, 2}},
  };
  for (const auto& [text, key_hold, pause_sec] : cases) {
    const auto read = std::get<SpellSettings>(read_spell_settings(settings(text)));
    EXPECT_EQ(read.cast.key_hold, key_hold) << text;
    EXPECT_NEAR(read.cast.pause_sec.low, pause_sec.low, 1e-9) << text;
    EXPECT_NEAR(read.cast.pause_sec.high, pause_sec.high, 1e-9) << text;
  }
}

TEST_F(SpellSettingsTest, AWholeNumberThatCannotBeReadIsNamed) {
  const auto read = std::get<SpellSettings>(read_spell_settings(
      settings("input: {player_wis: ' 16 ', haste_accumulate: {target_buff_seconds: 60, start_mp: 5}}")));
  EXPECT_EQ(read.haste.mana_per_tick, 2);
  EXPECT_EQ(read.haste.target, seconds(60));
  EXPECT_EQ(read.haste.mana_at_start, 5);

  for (const char* key : {"test_sequence_key_hold_ms", "player_wis"}) {
    const auto result = read_spell_settings(settings(("input: {" + std::string(key) + ": '15.5'}").c_str()));
    EXPECT_EQ(std::get<UnreadableSetting>(result).key, "input." + std::string(key));
  }
  const auto result = read_spell_settings(settings("input: {haste_accumulate: {cast_mp_cost: }}"));
  EXPECT_EQ(std::get<UnreadableSetting>(result).key, "input.haste_accumulate.cast_mp_cost");
}

}  // namespace
}  // namespace corvane
