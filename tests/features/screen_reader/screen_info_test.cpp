#include "features/screen_reader/screen_info.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <future>

#include "tests/features/feature_fixture.h"
#include "tests/screen/reader/scripted_reader.h"

namespace corvane {
namespace {

using testing::ElementsAre;
using testing::StartsWith;

// A player who marks what a test says.
struct Card final : RecordingCard<ScreenInfoCard> {
  void show_times(std::string) override {}
  void show_text(std::string text) override { latest_text = std::move(text); }
  void show_region_texts(RegionTexts, std::string) override {}

  std::vector<PixelRect> mark(Picture picture, std::vector<std::string> titles,
                              const std::stop_token& stop) override {
    marked_on = std::move(picture);
    asked = std::move(titles);
    if (on_marking) on_marking(stop);
    return marks;
  }
  std::string ask_region_name(const std::stop_token&) override { return region_name; }
  void show_picture(Picture, Overlay overlay, const std::stop_token&) override { shown = std::move(overlay); }

  std::vector<PixelRect> marks;
  std::string region_name;
  std::function<void(const std::stop_token&)> on_marking;
  Picture marked_on;
  std::vector<std::string> asked;
  std::string latest_text;
  Overlay shown;
};

constexpr const char* WAITING = "執行中（等待遊戲視窗）";

class ScreenInfoTest : public FeatureFixture {
 protected:
  ScreenInfoTest() {
    tools.open_engine = [this](const RecognitionOverrides&) {
      return works ? OpenedTextEngine{std::make_unique<ScriptedEngine>(), &scripted_vision(), ""}
                   : OpenedTextEngine{nullptr, nullptr, "no data"};
    };
    tools.open_desktop = [this] {
      return DesktopView{.find_game_window = [this] { return game; },
                         .measure_again = [](const WindowRecord& record) { return std::optional(record); },
                         .window_in_front = [] { return WindowHandle{7}; },
                         .bring_to_front = [](const WindowRecord&, const std::stop_token&) {},
                         .take_game_picture = [this](const WindowRecord&) { return take_picture(); },
                         .take_screen_picture = {}};
    };
  }
  void finish_all() {
    for (Worker* worker : guard.workers()) finish(*worker);
  }
  std::string use(RegionTool tool) {
    card.actions.open(tool);
    finish_all();
    EXPECT_FALSE(card.last().running);
    return card.last().status;
  }
  ConfigValue setting(const std::string& key) const {
    // As the next start of the program finds it.
    return ConfigManager(settings_file).get("screen_info.ocr." + key, {});
  }

  std::atomic<bool> works = true;
  std::optional<WindowRecord> game;
  std::function<Picture()> take_picture = [] { return Picture(1280, 960, 3); };
  ReaderTools tools;
  Card card;
};

TEST_F(ScreenInfoTest, StartsAndStopsAsThePlayerAsks) {
  const ScreenInfo reader(services, card, tools);
  card.actions.stop();
  EXPECT_EQ(card.last(), (Shown{"已停止", false}));

  for (int run = 0; run < 2; ++run) {
    card.forget();
    card.actions.start(0.5, false);
    while (card.last().status != WAITING) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    EXPECT_TRUE(card.last().running);
    card.actions.start(0.5, false);
    card.actions.stop();
    card.actions.start(0.5, false);
    finish_all();
    auto statuses = card.statuses();
    std::erase(statuses, WAITING);
    EXPECT_THAT(statuses, ElementsAre("讀取中", "讀取中", "停止中（等待本輪 OCR 結束）", "讀取中", "已停止"));
    EXPECT_FALSE(card.last().running) << "and may start again";
  }
}

TEST_F(ScreenInfoTest, AFailedStartStaysReadable) {
  input_ready = false;  // which a reader doesn't need
  const ScreenInfo reader(services, card, tools);
  works = false;
  card.actions.start(0.6, false);
  finish_all();
  EXPECT_EQ(card.last(), (Shown{"讀取失敗：rapidocr 初始化失敗（初始化錯誤：no data）", false}));
  settings.set("screen_info.min_interval_sec", "soon");
  card.actions.start(1, false);
  EXPECT_EQ(card.last(), (Shown{"啟動失敗", false}));
}

TEST_F(ScreenInfoTest, AToolAndTheReaderNeverWorkBesideEachOther) {
  const ScreenInfo reader(services, card, tools);
  card.actions.start(0.5, false);
  for (const auto& [tool, refusal] : {std::pair(RegionTool::MarkUi, "請先停止讀取，再框選 UI 區"),
                                      std::pair(RegionTool::MarkMainRegions, "請先停止讀取，再框選 UI 主區"),
                                      std::pair(RegionTool::MarkCustomRegion, "請先停止讀取，再框選自訂主區"),
                                      std::pair(RegionTool::Preview, "請先停止讀取，再開啟區域預覽")}) {
    card.actions.open(tool);
    EXPECT_THAT(card.statuses(), testing::Contains(refusal));
    EXPECT_TRUE(card.last().running);
  }
  card.actions.stop();
  finish_all();

  game = game_window;
  std::promise<void> opened;
  card.on_marking = [&](const std::stop_token& stop) {
    opened.set_value();
    while (!stop.stop_requested()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  };
  card.forget();
  card.actions.open(RegionTool::MarkMainRegions);
  opened.get_future().wait();
  card.actions.start(0.5, false);
  card.actions.open(RegionTool::Preview);
  EXPECT_THAT(card.statuses(), ElementsAre("框選主區中"));
  card.actions.stop();
  finish_all();
  EXPECT_EQ(card.last(), (Shown{"已取消框選主區（至少要框到 1 個 UI 主區）", false}));
}

TEST_F(ScreenInfoTest, SaysWhyThereIsNoPictureToMark) {
  const ScreenInfo reader(services, card, tools);
  EXPECT_EQ(use(RegionTool::MarkUi), "框選失敗：找不到遊戲視窗");
  game = WindowRecord{7, -50, -20, 0, 960, "Lineage Classic"};
  EXPECT_EQ(use(RegionTool::Preview), "區域預覽失敗：遊戲視窗大小無效");
  game->width = 1280;
  take_picture = [] { return Picture(); };
  EXPECT_EQ(use(RegionTool::MarkMainRegions), "框選主區失敗：擷取遊戲視窗失敗");
  take_picture = []() -> Picture { throw std::runtime_error("no screen"); };
  EXPECT_EQ(use(RegionTool::MarkCustomRegion), "框選自訂主區失敗：擷取遊戲視窗失敗");
  EXPECT_TRUE(card.asked.empty());
}

TEST_F(ScreenInfoTest, StoresTheMainRegions) {
  game = game_window;
  const ScreenInfo reader(services, card, tools);
  card.marks = {{10, 20, 200, 30}, {}, {}, {0, 700, 500, 200}, {}, {}, {}, {300, 200, 600, 400}};
  EXPECT_EQ(use(RegionTool::MarkMainRegions), "已更新主區：UI 2 個，戰鬥區=已設定；請按開始讀取驗證");
  ASSERT_EQ(card.asked.size(), 8U);
  EXPECT_EQ(card.asked.front(), "Select Main Region: HPbar (Enter=Confirm / Esc=Skip)");
  EXPECT_EQ(setting("regions.HPbar.left"), ConfigValue(0.007812));
  EXPECT_EQ(setting("regions.戰鬥區域.width"), ConfigValue(0.46875));
  EXPECT_EQ(setting("ui_window_rect.height"), ConfigValue(880));

  card.marks = {{}, {}, {}, {}, {}, {}, {}, {1, 1, 9, 9}};
  EXPECT_EQ(use(RegionTool::MarkMainRegions), "已取消框選主區（至少要框到 1 個 UI 主區）");
  EXPECT_EQ(setting("regions.戰鬥區域.width"), ConfigValue(0.46875)) << "nothing was written";

  card.marks = {{0, 0, 640, 480}};
  std::filesystem::remove(settings_file);
  EXPECT_EQ(use(RegionTool::MarkMainRegions),
            "已更新主區：UI 1 個，戰鬥區=未設定；請按開始讀取驗證（僅本次有效）");
  EXPECT_EQ(settings.get("screen_info.ocr.regions.HPbar.width", {}), ConfigValue(0.5));
}

TEST_F(ScreenInfoTest, StoresTheUiAndRegionsOfThePlayersOwnInIt) {
  game = game_window;
  const ScreenInfo reader(services, card, tools);
  card.marks = {{}};
  EXPECT_EQ(use(RegionTool::MarkUi), "已取消框選 UI 區");
  card.marks = {{100, 600, 800, 200}};
  EXPECT_EQ(use(RegionTool::MarkUi), "已更新 UI 區，請按開始讀取驗證");
  EXPECT_EQ(card.latest_text, "ROI 校正：\nUI: left=0.078, top=0.625, width=0.625, height=0.208");
  EXPECT_EQ(setting("regions.ui.height"), ConfigValue(0.208333));
  EXPECT_EQ(setting("ui_window_rect.top"), ConfigValue(600));
  EXPECT_EQ(setting("regions.battle.from_non_ui"), ConfigValue(true));

  card.marks = {{100, 50, 300, 40}};
  card.region_name = "chat log!";
  EXPECT_EQ(use(RegionTool::MarkCustomRegion), "已新增/更新自訂主區：chat_log (200,650,300,40)");
  EXPECT_EQ(card.marked_on.width(), 800) << "only the UI is shown";
  card.region_name = "";
  EXPECT_THAT(use(RegionTool::MarkCustomRegion), StartsWith("已新增/更新自訂主區：custom_"));
  EXPECT_EQ(setting("regions.ui.subregions").as<ConfigSequence>()->size(), 2U);
  EXPECT_EQ(setting("regions.ui.subregions_enabled"), ConfigValue(true));
}

TEST_F(ScreenInfoTest, PreviewsWhichRegionsHoldText) {
  game = game_window;
  const ScreenInfo reader(services, card, tools);
  EXPECT_EQ(use(RegionTool::Preview), "區域預覽完成（未啟用 UI 主區或無有效主區）");
  ASSERT_EQ(card.shown.texts.size(), 1U);
  EXPECT_EQ(card.shown.texts[0].text, "BATTLE(non-UI)");
  EXPECT_TRUE(card.shown.outlines.empty());

  take_picture = [] {
    Picture picture(1280, 960, 3);
    *picture.at(0, 700) = 7;
    *picture.at(300, 200) = 7;
    return picture;
  };
  card.marks = {{10, 20, 200, 30}, {}, {}, {0, 700, 500, 200}, {}, {}, {}, {300, 200, 600, 400}};
  use(RegionTool::MarkMainRegions);
  EXPECT_EQ(use(RegionTool::Preview), "區域預覽完成（UI命中：R2=聊天對話框；戰鬥：命中）");
  ASSERT_EQ(card.shown.outlines.size(), 3U);
  EXPECT_EQ(card.shown.outlines[0].rect, (PixelRect{300, 200, 600, 400}));
  EXPECT_EQ(card.shown.outlines[1].colour, (OverlayColour{120, 120, 120}));
  EXPECT_EQ(card.shown.outlines[2].colour, (OverlayColour{255, 200, 0}));
  EXPECT_EQ(card.shown.texts.back().text, "BATTLE*");

  const auto part = [](double top) {
    return ConfigMapping{{"name", "log"}, {"left", 0},     {"top", top},
                         {"width", 0.3},  {"height", 0.2}, {"use_ratio", true}};
  };
  const ConfigValue marks = settings.get("screen_info.ocr.regions", {});
  settings.set(
      "screen_info.ocr.regions",
      ConfigMapping{{"ui", ConfigMapping{{"subregions_enabled", true},
                                         {"subregions", ConfigSequence{part(0), part(700 / 960.0)}}}}});
  EXPECT_EQ(use(RegionTool::Preview), "區域預覽完成（UI命中：R1=log | R2=log；戰鬥：無）")
      << "regions of one name belong together";
  settings.set("screen_info.ocr.regions", marks);

  works = false;
  EXPECT_EQ(use(RegionTool::Preview), "區域預覽完成（OCR 初始化失敗：初始化錯誤：no data）");
  EXPECT_EQ(card.shown.outlines.size(), 3U) << "the regions are shown all the same";
  settings.set("screen_info.ocr.min_score", "high");
  EXPECT_EQ(use(RegionTool::Preview), "區域預覽失敗");
}

}  // namespace
}  // namespace corvane
