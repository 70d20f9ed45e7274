#include "features/screen_reader/screen_info.h"

#include <gmock/gmock.h>

#include "tests/features/feature_fixture.h"
#include "tests/screen/scripted_reader.h"

namespace corvane {
namespace {

using testing::ElementsAre;

struct Card final : RecordingCard<ScreenInfoCard> {
  void show_times(std::string) override {}
  void show_text(std::string) override {}
  void show_region_texts(RegionTexts, std::string) override {}
};

constexpr const char* WAITING = "執行中（等待遊戲視窗）";

class ScreenInfoTest : public FeatureFixture {
 protected:
  ScreenInfoTest() {
    tools.open_engine = [this](const RecognitionOverrides&) {
      return works ? OpenedTextEngine{std::make_unique<ScriptedEngine>(), &scripted_vision(), ""}
                   : OpenedTextEngine{nullptr, nullptr, "no data"};
    };
    tools.open_desktop = [] {
      return DesktopView{.find_game_window = [] { return std::nullopt; },
                         .measure_again = {},
                         .window_in_front = {},
                         .take_game_picture = {},
                         .take_screen_picture = {}};
    };
  }
  void finish_reader() { finish(*guard.workers().front()); }

  std::atomic<bool> works = true;
  ReaderTools tools;
  Card card;
};

TEST_F(ScreenInfoTest, StartsAndStopsAsThePlayerAsks) {
  const ScreenInfo reader(services, card, tools);
  card.actions.stop();
  EXPECT_EQ(card.last(), (CardState{"已停止", false}));

  for (int run = 0; run < 2; ++run) {
    card.forget();
    card.actions.start(0.5, false);
    while (card.last().status != WAITING) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    EXPECT_TRUE(card.last().running);
    card.actions.start(0.5, false);
    card.actions.stop();
    card.actions.start(0.5, false);
    finish_reader();
    auto statuses = card.statuses();
    std::erase(statuses, WAITING);
    EXPECT_THAT(statuses, ElementsAre("讀取中", "讀取中", "停止中（等待本輪 OCR 結束）", "讀取中", "已停止"));
    EXPECT_FALSE(card.last().running) << "and may start again";
  }
}

TEST_F(ScreenInfoTest, AFailedStartStaysReadable) {
  const ScreenInfo reader(services, card, tools);
  works = false;
  card.actions.start(std::nullopt, false);
  finish_reader();
  EXPECT_EQ(card.last(), (CardState{"讀取失敗：rapidocr 初始化失敗（初始化錯誤：no data）", false}));
  settings.set("screen_info.min_interval_sec", "soon");
  card.actions.start(1, false);
  EXPECT_EQ(card.last(), (CardState{"啟動失敗", false}));
}

}  // namespace
}  // namespace corvane
