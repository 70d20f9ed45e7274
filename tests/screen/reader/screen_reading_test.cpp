#include <fmt/format.h>
#include <gmock/gmock.h>

#include <chrono>
#include <cstdlib>
#include <optional>
#include <thread>

#include "tests/platform/test_window.h"
#include "tests/practice_game/game_client.h"
#include "tests/practice_game/hud_file.h"
#include "tests/screen/reader/scripted_reader.h"
#include "tests/support/temp_folder.h"

// The reader with its real engine in front of the practice game.
namespace corvane {
namespace {

using namespace std::chrono_literals;
using std::chrono::steady_clock;
using testing::StartsWith;

const std::string SETTINGS =
    std::string("screen_info:\n  min_interval_sec: 0.1\n  window_refresh_sec: 0.3\n") + HUD_REGIONS +
    "    temporal_vote_enabled: false\n";

class ScreenReadingTest : public testing::Test {
 protected:
  void start_reader() {
    tools.open_engine = [this](const RecognitionOverrides& overrides) {
      return open_text_engine(settings, overrides, {VISION_MODULE});
    };
    reader = std::jthread([this](const std::stop_token& stop) {
      end = read_screen(settings, tools, {.interval = Seconds(0.1)}, display, stop).text;
    });
  }
  std::string stop_reader() {
    reader.request_stop();
    reader.join();
    return end;
  }
  bool wait_until(const std::function<bool(const RecordingDisplay::Shown&)>& condition) {
    const auto deadline = steady_clock::now() + 60s;
    while (steady_clock::now() < deadline) {
      if (condition(display.shown())) return true;
      std::this_thread::sleep_for(10ms);
    }
    const auto shown = display.shown();
    ADD_FAILURE() << shown.ui_subregions << "\n" << (shown.statuses.empty() ? "" : shown.statuses.back());
    return false;
  }
  bool wait_for_status(const char* beginning) {
    return wait_until([&](const auto& shown) {
      return !shown.statuses.empty() && shown.statuses.back().starts_with(beginning);
    });
  }
  bool wait_for_text(const char* text) {
    return wait_until([&](const auto& shown) { return shown.ui_subregions.find(text) != std::string::npos; });
  }

  testing_support::TempFolder folder;
  ConfigManager settings{folder.write("settings.yaml", SETTINGS)};
  ReaderTools tools = reader_tools(settings);
  HudFile hud{folder.path() / "hud"};
  RecordingDisplay display;
  std::string end;
  std::jthread reader;
};

TEST_F(ScreenReadingTest, FollowsTheGamesTextsWhereverItsWindowIs) {
  hud.write("體力 1729/3598\n魔力 4826/6494\n你得到了 4857 金幣。\n恭喜你升到 72 級！\n");
  std::optional<GameClient> game(std::in_place, GameOptions{.hud = hud.path()});
  start_reader();
  EXPECT_TRUE(wait_for_text("HPbar=體力 1729/3598 | MPbar=魔力 4826/6494 | 聊天對話框=你得到了 4857 金幣"));
  EXPECT_TRUE(wait_for_text("恭喜你升到 72 級"));

  hud.write("體力 35/3598\n魔力 4826/6494\n");
  EXPECT_TRUE(wait_for_text("HPbar=體力 35/3598"));

  const auto xdotool = [&](const std::string& command) {
    ASSERT_EQ(std::system(fmt::format(fmt::runtime("xdotool " + command), game->window()).c_str()), 0);
  };
  xdotool("windowmove {} 300 40");
  hud.write("體力 36/3598\n魔力 4826/6494\n");
  EXPECT_TRUE(wait_for_text("HPbar=體力 36/3598"));
  xdotool("windowsize {} 1100 800");
  hud.write("體力 37/3598\n魔力 4826/6494\n");
  EXPECT_TRUE(wait_for_text("HPbar=體力 37/3598"));
  xdotool("windowmove {} 1300 40");  // half off the screen
  hud.write("體力 38/3598\n魔力 4826/6494\n");
  EXPECT_TRUE(wait_for_text("HPbar=體力 38/3598"));

  {
    platform::TestWindow cover("another program", {0, 0, 1900, 1100});
    cover.map_in_front();
    EXPECT_TRUE(wait_for_status("執行中（遊戲不在前景"));
  }
  game.reset();
  EXPECT_TRUE(wait_for_status("執行中（等待遊戲視窗）"));
  EXPECT_THAT(display.shown().ui_subregions, StartsWith("HPbar=體力 38/3598 | MPbar=魔力 4826/6494"));
  game.emplace(GameOptions{.x = 20, .hud = hud.path()});
  hud.write("體力 39/3598\n魔力 4826/6494\n");
  EXPECT_TRUE(wait_for_text("HPbar=體力 39/3598"));
  EXPECT_EQ(stop_reader(), "已停止");
}

TEST_F(ScreenReadingTest, ReadsNoMinimisedGame) {
  settings.set("screen_info.pause_when_game_not_foreground", false);
  hud.write("體力 1729/3598\n");
  const GameClient game({.hud = hud.path()});
  start_reader();
  ASSERT_TRUE(wait_for_text("HPbar=體力 1729/3598"));
  ASSERT_EQ(std::system(fmt::format("xdotool windowminimize {}", game.window()).c_str()), 0);
  EXPECT_TRUE(wait_for_status("執行中（找不到可用遊戲畫面區域）"));
  EXPECT_THAT(display.shown().ui_subregions, StartsWith("HPbar=體力 1729/3598"));
  EXPECT_EQ(stop_reader(), "已停止");
}

TEST_F(ScreenReadingTest, ReadsThePictureAsAWhole) {
  settings.set("screen_info.ocr.dual_regions_enabled", false);
  hud.write("體力 1729/3598\n魔力 4826/6494\n你得到了 4857 金幣。\n");
  const GameClient game({.hud = hud.path()});
  start_reader();
  EXPECT_TRUE(wait_until([](const auto& shown) {
    return !shown.texts.empty() && shown.texts.back().find("1729/3598") != std::string::npos &&
           shown.texts.back().find("4826/6494") != std::string::npos;
  }));
  EXPECT_EQ(stop_reader(), "已停止");
}

TEST_F(ScreenReadingTest, StopsInTheMiddleOfARecognition) {
  std::string chat;
  for (int i = 0; i < 9; ++i) chat += fmt::format("野狼攻擊了你，損失 {} 點體力。\n", 10 + i);
  hud.write("體力 1729/3598\n魔力 4826/6494\n" + chat);
  const GameClient game({.hud = hud.path()});
  start_reader();
  ASSERT_TRUE(wait_for_text("HPbar=體力"));
  const auto asked = steady_clock::now();
  EXPECT_EQ(stop_reader(), "已停止");
  EXPECT_LT(steady_clock::now() - asked, 2s) << "a box takes far longer";
}

}  // namespace
}  // namespace corvane
