#include <gmock/gmock.h>

#include <string>

#include "screen/reader/reader_settings.h"
#include "screen/reader/region_gates.h"
#include "screen/reader/region_schedule.h"
#include "screen/reader/screen_texts.h"
#include "tests/screen/reader/scripted_reader.h"
#include "tests/support/temp_folder.h"

namespace corvane {
namespace {

using namespace std::chrono_literals;

ConfigManager settings_of(const std::string& yaml) {
  const testing_support::TempFolder folder;
  return ConfigManager(folder.write("settings.yaml", yaml));
}

TEST(ReaderIntervalTest, StaysWithinItsBounds) {
  const auto interval = [](const char* minimum, double asked) {
    return reader_interval(settings_of(std::string("screen_info: {min_interval_sec: ") + minimum + "}"),
                           asked)
        .count();
  };
  EXPECT_EQ(interval("0.5", 0.05), 0.5);
  EXPECT_EQ(interval("0.5", 5), 2);
  EXPECT_EQ(interval("3", 1), 3) << "a longer minimum wins";
  EXPECT_EQ(interval("-1", 0.01), 0.05);
  EXPECT_EQ(interval("0.5", std::numeric_limits<double>::quiet_NaN()), 2);
  EXPECT_THROW(interval("soon", 1), std::invalid_argument);
}

TEST(ReaderSettingsTest, ReadsAndBoundsThem) {
  const ReaderSettings plain = read_reader_settings(settings_of("a: 1"), false);
  EXPECT_FALSE(plain.ui.vote.enabled);
  EXPECT_TRUE(plain.battle.vote.enabled);
  EXPECT_EQ(plain.battle.vote.min_hits, 2);
  EXPECT_EQ(plain.ui.refresh_max_age, 1s);
  EXPECT_EQ(plain.battle.min_interval, 1s);
  EXPECT_EQ(plain.secondary_engine->language, "en");
  EXPECT_EQ(plain.secondary_engine->version, std::nullopt);
  EXPECT_TRUE(plain.layout.battle_without_ui);

  const ReaderSettings own = read_reader_settings(settings_of(R"(
screen_info:
  target_fps: 500
  window_refresh_sec: 0
  ocr:
    read_mode: " Motion_Best "
    keywords: HP
    all_text_max_lines: 2.9
    all_text_joiner: ""
    max_side: 100
    dual_regions_enabled: "false"
    dual_region_parallel_ocr:
    enable_mixed_relaxed_score: 1
    warmup_enabled: "off"
    warmup_ui_runs: many
    temporal_vote_min_hits: -3
    regions:
      ui: {refresh_max_age_sec: 0.4, temporal_vote_enabled: 0, min_interval_sec: -1}
      battle: {temporal_vote_min_hits: "3", min_interval_sec: x, refresh_max_age_sec: 5}
)"),
                                                  false);
  EXPECT_EQ(own.capture.options.target_fps, 120);
  EXPECT_EQ(own.window_refresh, Seconds(0.3));
  EXPECT_EQ(own.mode, ReadMode::BestLine);
  EXPECT_THAT(own.keywords, testing::ElementsAre("hp"));
  EXPECT_EQ(own.filter.max_lines, 2);
  EXPECT_EQ(own.joiner, "\n");
  EXPECT_EQ(own.whole_picture.max_side, 480);
  EXPECT_TRUE(own.separate_regions) << "the text \"false\" is a value like any other";
  EXPECT_FALSE(own.parallel);
  EXPECT_EQ(own.filter.relaxed_min_score, 0.35);
  EXPECT_FALSE(own.warm_up.enabled);
  EXPECT_EQ(own.warm_up.ui_runs, 2);
  EXPECT_EQ(own.whole_picture_vote.min_hits, 1);
  EXPECT_EQ(own.ui.refresh_max_age, Seconds(0.4));
  EXPECT_FALSE(own.ui.vote.enabled);
  EXPECT_EQ(own.ui.min_interval, 0s);
  EXPECT_EQ(own.battle.vote.min_hits, 3);
  EXPECT_EQ(own.battle.min_interval, 1s);
  EXPECT_EQ(own.battle.refresh_max_age, 5s);
}

TEST(CaptureSettings, HoldTheirBounds) {
  const struct {
    const char* fps;
    const char* video;
    CaptureOptions expected;
  } cases[] = {
      {"'60'", "' Yes '", {60, true}}, {"200", "'t'", {120, false}},  {"-3", "1", {5, true}},
      {"29.9", "0", {29, false}},      {"'29.9'", "'y'", {30, true}}, {".inf", "", {30, false}},
  };
  for (const auto& c : cases) {
    const testing_support::TempFolder folder;
    const ConfigManager settings(folder.write("s.yaml", std::string("screen_info:\n  target_fps: ") + c.fps +
                                                            "\n  dxcam_video_mode: " + c.video + "\n"));
    EXPECT_EQ(read_capture_options(settings), c.expected) << c.fps << " " << c.video;
  }
  EXPECT_EQ(read_warm_up(settings_of("a: 1")), WarmUp{});
  EXPECT_EQ(read_warm_up(settings_of(
                "screen_info:\n  ocr:\n"
                "    warmup_enabled: 'off'\n    warmup_ui_runs: 0\n    warmup_timeout_sec: 0.1\n")),
            (WarmUp{false, 1, std::chrono::duration<double>(0.5)}));
}

TEST(RegionGatesTest, SayWhyARegionIsHeldBack) {
  const std::chrono::steady_clock::time_point start(1h);
  const RegionPolicy policy{{}, 1s, 1.2, 1s};
  EXPECT_EQ(hold_back_soon(policy, {}, start), HoldBack::None) << "never read";
  EXPECT_EQ(hold_back_soon(policy, {start}, start + 999ms), HoldBack::TooSoon);
  EXPECT_EQ(hold_back_soon(policy, {start}, start + 1s), HoldBack::None);

  EXPECT_EQ(hold_back_ui(policy, {start}, 1.1, 0, start + 999ms), HoldBack::Unchanged);
  EXPECT_EQ(hold_back_ui(policy, {start}, 1.1, 0, start + 1s), HoldBack::None) << "long ago";
  EXPECT_EQ(hold_back_ui(policy, {start}, 1.2, 0, start), HoldBack::None);
  EXPECT_EQ(hold_back_ui(policy, {start}, 1.2, 1, start), HoldBack::StillBusy);

  const LastReading slow{start, 800ms}, quick{start, 799ms};
  EXPECT_EQ(hold_back_battle({false, true, 2}, slow), HoldBack::Motionless);
  EXPECT_EQ(hold_back_battle({false, true, 1, true}, slow), HoldBack::None) << "the vote goes on";
  EXPECT_EQ(hold_back_battle({true, true, 2}, slow), HoldBack::SlowEngine);
  EXPECT_EQ(hold_back_battle({true, true, 1}, slow), HoldBack::None);
  EXPECT_EQ(hold_back_battle({true, true, 2}, quick), HoldBack::None);
  EXPECT_EQ(hold_back_battle({true, false, 2}, slow), HoldBack::None);
}

class RegionScheduleTest : public testing::Test {
 protected:
  static ScreenRegion region(const char* name, int value) {
    Picture picture(40, 40, 1);
    *picture.at(0, 0) = static_cast<std::uint8_t>(value);
    return {name, picture, {0, 0, 40, 40}, std::nullopt};
  }
  std::size_t plan(const FrameRegions& regions, const WaitingJobs& waiting = {}) {
    now += 2s;
    return schedule.plan(Picture(40, 40, 1), regions, waiting, texts).size();
  }
  void read_battle(const char* text, std::chrono::milliseconds took) {
    texts.apply({{Region::Battle, {}}, now, 0, took, {{text, 0.9, {}, {}}}});
  }

  std::chrono::steady_clock::time_point now{1h};
  const ReaderSettings settings = read_reader_settings(settings_of("a: 1"), false);
  ScreenTexts texts{settings};
  RegionSchedule schedule{settings, scripted_vision(), [this] { return now; }};
};

TEST_F(RegionScheduleTest, AChangeCountsUntilItWasRead) {
  const auto battle = [](int value) { return FrameRegions{std::nullopt, region("battle", value)}; };
  EXPECT_EQ(plan(battle(1)), 0) << "nothing to compare with";
  read_battle("slow", 900ms);
  EXPECT_EQ(plan(battle(2), {0, 2}), 0) << "put off";
  EXPECT_EQ(plan(battle(2)), 1);
  EXPECT_EQ(plan(battle(2)), 0);

  const auto ui = [](int value) { return FrameRegions{region("ui", value), std::nullopt}; };
  EXPECT_EQ(plan(ui(1)), 1);
  texts.apply({{Region::Ui, {}}, now + 2s, 0, 5ms, {}});
  EXPECT_EQ(plan(ui(2), {1, 1}), 0) << "the engine is busy";
  texts.apply({{Region::Ui, {}}, now + 2s, 0, 5ms, {}});
  EXPECT_EQ(plan(ui(2)), 1);
  texts.apply({{Region::Ui, {}}, now + 2s, 0, 5ms, {}});
  EXPECT_EQ(plan(ui(2)), 0);
}

TEST_F(RegionScheduleTest, ReadsTheBattleOfANewScene) {
  Vision vision = scripted_vision();
  vision.detect_motion = [](const Picture& before, const Picture& frame, const MotionOptions& options) {
    Motion motion = scripted_vision().detect_motion(before, frame, options);
    if (options.max_area < 1280 * 960) motion.moved.clear();
    return motion;
  };
  RegionSchedule whole_scenes(settings, vision, [this] { return now; });
  const auto jobs = [&](int value) {
    return whole_scenes.plan({}, {std::nullopt, region("battle", value)}, {}, texts).size();
  };
  EXPECT_EQ(jobs(1), 0);
  EXPECT_EQ(jobs(2), 1);
}

TEST_F(RegionScheduleTest, AStillBattleIsReadUntilTheVoteIsClear) {
  const FrameRegions battle{std::nullopt, region("battle", 1)};
  for (int i = 0; i < 6; ++i) read_battle("old", 5ms);
  plan(battle);
  read_battle("new", 5ms);
  int readings = 0;
  for (; plan(battle) > 0; ++readings) read_battle("new", 5ms);
  EXPECT_EQ(texts.regions().battle, "new");
  EXPECT_LT(readings, 6);

  // What was read last is gone, without any text in its place.
  read_battle("gone", 5ms);
  for (readings = 0; plan(battle) > 0 && readings < 100; ++readings) {
    texts.apply({{Region::Battle, {}}, now, 0, 5ms, {}});
  }
  EXPECT_LE(readings, 6);
}

TEST(ScreenTextsTest, KeepsTheNewestTextOfEachPlace) {
  ReaderSettings settings;
  settings.ui.vote = {false, 1};
  settings.battle.vote = {true, 2};
  ScreenTexts texts(settings);
  const auto result = [](Region region, const char* subregion, int sequence, std::vector<OcrLine> lines) {
    return RegionResult{{region, subregion}, {}, sequence, 5ms, std::move(lines)};
  };
  const auto says = [](const char* text) { return std::vector<OcrLine>{{text, 0.9, {}, {}}}; };

  EXPECT_TRUE(texts.apply(result(Region::Ui, "MPbar", 5, says("50"))));
  EXPECT_FALSE(texts.apply(result(Region::Ui, "MPbar", 3, says("late"))));
  EXPECT_TRUE(texts.apply(result(Region::Ui, "HPbar", 5, says("100")))) << "the same number counts again";
  EXPECT_TRUE(texts.apply(result(Region::Ui, "MPbar", 6, {})));
  EXPECT_TRUE(texts.apply(result(Region::Ui, "own", 0, says("read on the reader's own thread"))));
  texts.forget_unread_bars(std::chrono::steady_clock::time_point(999ms));
  EXPECT_EQ(texts.regions().ui, "100 | 50 | read on the reader's own thread");

  // "MPbar" was read without a text at the time 0.
  texts.forget_unread_bars(std::chrono::steady_clock::time_point(1s));
  EXPECT_EQ(texts.regions().ui, "100 | - | read on the reader's own thread");
  EXPECT_TRUE(texts.apply(result(Region::Ui, "MPbar", 7, says("50"))));
  texts.forget_unread_bars(std::chrono::steady_clock::time_point(2s));

  // The UI as one picture: its lines carry their subregion.
  EXPECT_TRUE(texts.apply(result(Region::Ui, "", 7, {{"99", 0.9, {}, "HPbar"}, {"?", 0.1, {}, "own"}})));
  EXPECT_EQ(texts.ui_summary(), "HPbar=99 | MPbar=50 | own=read on the reader's own thread");

  std::string shown;
  for (const char* text : {"a", "a", "b", "b", "b"}) {
    texts.apply(result(Region::Battle, "", 0, says(text)));
    shown += texts.regions().battle;
  }
  EXPECT_EQ(shown, "aaabb") << "the vote";
  EXPECT_TRUE(texts.battle_decided());
  texts.apply(result(Region::Battle, "", 0, says("c")));
  EXPECT_FALSE(texts.battle_decided());
  texts.apply(result(Region::Battle, "", 0, {}));
  EXPECT_FALSE(texts.battle_decided()) << "no text has no vote";
  EXPECT_EQ(texts.last_reading(Region::Battle).took, 5ms);
  texts.reuse_ui();
  EXPECT_EQ(texts.last_reading(Region::Ui).took, 0ms);
}

}  // namespace
}  // namespace corvane
