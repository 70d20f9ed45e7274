#include "screen/reader/screen_reader.h"

#include <gmock/gmock.h>

#include <chrono>
#include <optional>
#include <stdexcept>

#include "screen/reader/bounded_queue.h"
#include "tests/screen/reader/scripted_reader.h"
#include "tests/support/captured_log.h"
#include "tests/support/temp_folder.h"

namespace corvane {
namespace {

using namespace std::chrono_literals;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;
using Clock = std::chrono::steady_clock;

// A game of 100 x 100 pixels with two bars at its top and the battle field below.
constexpr const char* TWO_BARS =
    "screen_info:\n"
    "  ocr:\n"
    "    warmup_enabled: false\n"
    "    regions:\n"
    "      HPbar: {left: 0, top: 0, width: 0.5, height: 0.1, use_ratio: true}\n"
    "      MPbar: {left: 0.5, top: 0, width: 0.5, height: 0.1, use_ratio: true}\n"
    "      戰鬥區域: {left: 0, top: 0.5, width: 1, height: 0.5, use_ratio: true}\n";

class ScreenReaderTest : public testing::Test {
 protected:
  ScreenReaderTest() {
    tools.open_engine = [this](const RecognitionOverrides& overrides) {
      return OpenedTextEngine{make_engine(overrides.language == "en"), &scripted_vision(), "no data"};
    };
    tools.open_desktop = [this] {
      const auto take = [this] {
        if (on_picture) on_picture();
        return screen.copy();
      };
      return DesktopView{.find_game_window = [this] { return window; },
                         .measure_again = [this](const WindowRecord&) { return window; },
                         .window_in_front = [this] { return in_front; },
                         .take_game_picture =
                             [take](const WindowRecord& game) {
                               return take().cut({game.left, game.top, game.width, game.height});
                             },
                         .take_screen_picture = take};
    };
    tools.clock = {[this] { return now.load(); },
                   [this](const std::stop_token& token, Seconds time) {
                     waits.push_back(time.count());
                     now = now.load() + std::chrono::duration_cast<Clock::duration>(time);
                     std::this_thread::sleep_for(1ms);  // the workers' turn
                     if (!after_pass(int(waits.size()))) stop.request_stop();
                     return !token.stop_requested();
                   }};
  }

  std::string read(const std::string& yaml) {
    const ConfigManager settings(folder.write("settings.yaml", yaml));
    return read_screen(settings, tools, start, display, stop.get_token()).text;
  }
  void paint(int x, int y, int value) { *screen.at(x, y) = static_cast<std::uint8_t>(value); }

  // On the reader's thread, between two pictures; false: stop now.
  std::function<bool(int passes)> after_pass = [](int passes) { return passes < 3; };
  std::function<void()> on_picture;
  std::function<std::unique_ptr<TextEngine>(bool secondary)> make_engine = [](bool) {
    return std::make_unique<ScriptedEngine>();
  };

  testing_support::TempFolder folder;
  std::stop_source stop;
  std::atomic<Clock::time_point> now = Clock::time_point(1h);
  std::vector<double> waits;
  std::optional<WindowRecord> window = WindowRecord{7, 0, 0, 100, 100, "game"};
  WindowHandle in_front = 7;
  Picture screen{100, 100, 3};
  RecordingDisplay display;
  ReaderTools tools;
  ReaderStart start;
};

TEST_F(ScreenReaderTest, ShowsTheTextsOfAllRegions) {
  paint(0, 0, 100);
  paint(50, 0, 100);
  for (const char* parallel : {"true", "false"}) {
    stop = std::stop_source();
    waits.clear();
    display.forget();
    after_pass = [this](int passes) {
      paint(0, 50, 40 + passes % 2);  // something always moves in the battle
      const auto shown = display.shown();
      // What the workers have read counts in the status of the next picture.
      const bool complete = shown.ui == "100 | 100" && shown.battle != "-" &&
                            testing::Value(shown.statuses.back(), HasSubstr("lines=")) &&
                            testing::Value(shown.statuses, Contains(HasSubstr("battle_motion=1")));
      return passes < 5000 && !complete;
    };
    EXPECT_EQ(read(std::string(TWO_BARS) + "    dual_region_parallel_ocr: " + parallel + "\n"), "已停止");
    const auto shown = display.shown();
    EXPECT_EQ(shown.ui, "100 | 100") << parallel;
    EXPECT_EQ(shown.ui_subregions, "HPbar=100 | MPbar=100");
    EXPECT_THAT(shown.battle, StartsWith("4"));
    EXPECT_EQ(shown.texts.back(), "100 | 100");
    EXPECT_THAT(shown.statuses.back(), StartsWith("執行中（rapidocr, all_text, lines="));
    EXPECT_THAT(shown.statuses, Contains(HasSubstr(", game_only=True, dual=True, ui_mode=per_target, "
                                                   "battle_motion=1） | perf(cap=0.0ms")));
  }
}

TEST_F(ScreenReaderTest, SaysWhyItCanNotRead) {
  const auto fail = [](const char* what) { throw std::runtime_error(what); };
  const ReaderTools working = tools;
  const auto no_desktop = []() -> DesktopView { throw std::runtime_error("no X"); };
  const struct {
    const char* yaml;
    std::function<void()> breaks;
    const char* status;
  } cases[] = {
      {"a: 1",
       [&] { tools.open_engine = [](auto&) {
               return OpenedTextEngine{nullptr, nullptr, "no data"};
             }; },
       "讀取失敗：rapidocr 初始化失敗（初始化錯誤：no data）"},
      {"a: 1", [&] { tools.open_desktop = no_desktop; },
       "讀取失敗：DXcam 初始化失敗（請在 X11 桌面工作階段執行）"},
      {"screen_info: {capture_backend: auto}", [&] { tools.open_desktop = no_desktop; },
       "讀取失敗：缺少可用擷取套件（請在 X11 桌面工作階段執行）"},
      {"a: 1", [&] { on_picture = [&] { fail("screen lost"); }; }, "讀取失敗：DXcam 取圖失敗"},
      {"screen_info: {capture_backend: mss}", [] {},
       "讀取失敗：執行期間發生例外"},  // the screen is still lost
      {"screen_info: {ocr: {min_score: high}}", [&] { on_picture = {}; }, "讀取失敗：執行期間發生例外"},
      {"a: 1", [] {}, "已停止"},
  };
  testing_support::CapturedLog log;
  for (const auto& [yaml, breaks, status] : cases) {
    tools = working;
    breaks();
    EXPECT_EQ(read(yaml), status);
  }
  EXPECT_THAT(log.messages(), Contains("讀取畫面資訊執行失敗").Times(2));
  EXPECT_THAT(log.messages(), Contains("screen_info OCR init failed rapid=no data"));
}

TEST_F(ScreenReaderTest, DoesWithoutEnginesThatCanNotBeMade) {
  const char* const SINGLE =
      "讀取畫面資訊：battle OCR reader 初始化失敗，回退單執行緒（初始化錯誤：no data）";
  const char* const BATTLE_ALONE =
      "讀取畫面資訊：battle secondary OCR reader 初始化失敗，battle 將只跑主 reader（初始化錯誤：no data）";
  const struct {
    int working;  // engines that can be made: main, its secondary, battle, its secondary
    const char* warning;
  } cases[] = {{1, "screen_info secondary OCR init failed: no data"}, {2, SINGLE}, {3, BATTLE_ALONE}};
  paint(0, 0, 55);
  for (const auto& [can_be_made, warning] : cases) {
    const int working = can_be_made;
    testing_support::CapturedLog log;
    int made = 0;
    make_engine = [&](bool) { return made++ < working ? std::make_unique<ScriptedEngine>() : nullptr; };
    stop = std::stop_source();
    display.forget();
    after_pass = [this](int) { return waits.size() < 5000 && display.shown().ui != "55"; };
    EXPECT_EQ(read(TWO_BARS), "已停止");
    EXPECT_EQ(display.shown().ui, "55") << warning;
    EXPECT_THAT(log.messages(), Contains(warning));
  }
}

TEST_F(ScreenReaderTest, AnEngineThatFailsCostsItsOwnLinesOnly) {
  paint(0, 0, 55);
  paint(50, 0, 66);
  make_engine = [](bool secondary) {
    return std::make_unique<ScriptedEngine>([secondary](const Picture& picture, const std::stop_token&) {
      if (*picture.at(0, 0) == 55 || secondary) throw std::runtime_error("can't read");
      return ScriptedEngine::first_pixel(picture, 0.9);
    });
  };
  after_pass = [this](int passes) { return passes < 5000 && display.shown().ui != "66"; };
  EXPECT_EQ(read(TWO_BARS), "已停止");
  EXPECT_EQ(display.shown().ui_subregions, "MPbar=66");
}

TEST_F(ScreenReaderTest, TakesNoLettersForChinese) {
  paint(0, 0, 1);   // the first engine sees Chinese
  paint(50, 0, 2);  // and here a number, less surely than the second one
  make_engine = [](bool secondary) {
    return std::make_unique<ScriptedEngine>([secondary](const Picture& picture, const std::stop_token&) {
      const int value = *picture.at(0, 0);
      if (value == 0) return std::vector<OcrLine>();
      const char* text = value == 1 ? (secondary ? "#87) 36" : "體力 36") : (secondary ? "100" : "1O0");
      return std::vector<OcrLine>{{text, secondary ? 0.9 : 0.8, {0, 0, 40, 9}, {}}};
    });
  };
  read(std::string(TWO_BARS) + "    dual_region_parallel_ocr: false\n");
  EXPECT_EQ(display.shown().ui_subregions, "HPbar=體力 36 | MPbar=100");
}

TEST_F(ScreenReaderTest, AsksTheSecondEngineOnlyWhatItCouldMend) {
  // Three lines: one is Chinese, one is sure, one is neither.
  const std::vector<OcrLine> first{
      {"體力 36", 0.7, {0, 0, 9, 3}, {}}, {"100", 0.95, {0, 3, 9, 6}, {}}, {"1O0", 0.7, {0, 6, 9, 9}, {}}};
  struct Second final : TextEngine {
    explicit Second(std::vector<TextBox>& asked_beside) : known(asked_beside) {}
    std::vector<OcrLine> read(const Picture&, std::stop_token) override { return {}; }
    std::vector<OcrLine> read_beside(const std::vector<TextBox>& places, const Picture&,
                                     std::stop_token) override {
      known = places;
      return {};
    }
    std::vector<TextBox>& known;
  };
  std::vector<TextBox> known;
  make_engine = [&](bool secondary) -> std::unique_ptr<TextEngine> {
    if (secondary) return std::make_unique<Second>(known);
    return std::make_unique<ScriptedEngine>([&](const Picture&, const std::stop_token&) { return first; });
  };
  read(std::string(TWO_BARS) + "    dual_region_parallel_ocr: false\n");
  EXPECT_THAT(known, ElementsAre(first[0].box, first[1].box));
}

TEST_F(ScreenReaderTest, ReadsOnlyWhatChanged) {
  paint(0, 0, 10);
  paint(50, 0, 20);
  std::vector<int> recognized;
  make_engine = [&](bool) {
    return std::make_unique<ScriptedEngine>([&](const Picture& picture, const std::stop_token&) {
      recognized.push_back(*picture.at(0, 0));
      return ScriptedEngine::first_pixel(picture, 0.9);
    });
  };
  std::vector<std::string> shown;
  after_pass = [&](int passes) {
    shown.push_back(display.shown().ui);
    if (passes == 9) paint(50, 0, 21);
    return passes < 20;
  };
  read(std::string(TWO_BARS) +
       "    dual_region_parallel_ocr: false\n"
       "    enable_secondary_en_reader: false\n"
       "    temporal_vote_enabled: false\n");
  EXPECT_EQ(recognized.size(), 2 * 11) << "every second picture, and the one that changed";
  EXPECT_EQ(shown[8], "10 | 20");
  EXPECT_EQ(shown[9], "10 | 21");
}

TEST_F(ScreenReaderTest, StopsInTheMiddleOfARecognition) {
  paint(0, 0, 10);
  for (const char* setting :
       {"dual_regions_enabled: true", "dual_region_parallel_ocr: false", "dual_regions_enabled: false"}) {
    stop = std::stop_source();
    waits.clear();
    std::atomic<int> running = 0;
    make_engine = [&](bool) {
      return std::make_unique<ScriptedEngine>([&](const Picture&, const std::stop_token& token) {
        ++running;
        const bool slept = wait_for(token, 1min);
        EXPECT_FALSE(slept) << "nobody told the engine";
        return std::vector<OcrLine>{{"the first half", 0.9, {0, 0, 9, 9}, {}}};
      });
    };
    after_pass = [](int) { return true; };
    std::jthread player([&] {
      while (running == 0) std::this_thread::sleep_for(1ms);
      stop.request_stop();
    });
    EXPECT_EQ(read(std::string(TWO_BARS) + "    " + setting + "\n"), "已停止");
    EXPECT_THAT(display.shown().texts, testing::IsEmpty()) << setting;
  }
}

TEST_F(ScreenReaderTest, FollowsTheGamesWindow) {
  paint(0, 0, 10);
  paint(30, 20, 99);
  std::vector<std::string> shown;
  after_pass = [&](int passes) {
    shown.push_back(display.shown().statuses.back() + display.shown().ui);
    window = WindowRecord{7, 0, 0, 100, 100, "game"};
    in_front = 7;
    if (passes == 1) window.reset();
    if (passes == 2) in_front = 8;
    if (passes == 3) window->left = 500;
    if (passes == 4) window->left = 30, window->top = 20;
    if (passes == 5) window->left = -50, window->width = 200;
    if (passes == 6) in_front = platform::NO_WINDOW;
    return passes < 7;
  };
  read(std::string(TWO_BARS) + "    dual_region_parallel_ocr: false\n    temporal_vote_enabled: false\n");
  ASSERT_EQ(shown.size(), 7);
  EXPECT_THAT(shown[0], StartsWith("執行中（rapidocr"));
  EXPECT_EQ(shown[1], "執行中（等待遊戲視窗）10");
  EXPECT_EQ(shown[2], "執行中（遊戲不在前景，已暫停讀取）10");
  EXPECT_EQ(shown[3], "執行中（找不到可用遊戲畫面區域）10");
  EXPECT_THAT(shown[4], testing::EndsWith("99"));
  EXPECT_THAT(shown[6], StartsWith("執行中（rapidocr"));
  EXPECT_DOUBLE_EQ(waits[1], 0.6);
}

TEST_F(ScreenReaderTest, ReadsThePictureAsAWhole) {
  paint(0, 0, 12);
  EXPECT_EQ(read("screen_info: {ocr: {dual_regions_enabled: false}}"), "已停止");
  const auto shown = display.shown();
  EXPECT_EQ(shown.texts.back(), "12");
  EXPECT_EQ(shown.ui + shown.battle, "--");
  EXPECT_EQ(shown.statuses.back(),
            "執行中（rapidocr, all_text, lines=1, game_only=True, dual=False, battle_motion=0） | "
            "perf(cap=0.0ms, ui=0.0ms, battle=0.0ms, q=0)");
  EXPECT_EQ(shown.perf, "cap=0.0ms, ui=0.0ms, battle=0.0ms, q=0");
}

TEST_F(ScreenReaderTest, PicksTheBestLineWhenSomethingMoves) {
  after_pass = [&](int passes) {
    if (passes == 4) paint(0, 0, 12);
    if (passes == 5) paint(0, 0, 0);
    return passes < 6;
  };
  EXPECT_EQ(read("screen_info: {ocr: {read_mode: motion_best}}"), "已停止");
  EXPECT_THAT(display.shown().statuses, ElementsAre("執行中（無動態目標）", "執行中（無動態目標）",
                                                    "執行中（rapidocr, motion=1，命中文字）",
                                                    "執行中（rapidocr, motion=1，未命中文字）"))
      << "an idle game is told of every 1.5 s";
  EXPECT_THAT(display.shown().texts, ElementsAre("12 (0.90)"));
}

TEST_F(ScreenReaderTest, ShowsWhereTheRegionsLieWhileCalibrating) {
  paint(0, 0, 12);
  start.calibrating = true;
  read(std::string(TWO_BARS) + "    read_mode: motion_best\n    dual_region_parallel_ocr: false\n");
  EXPECT_EQ(display.shown().texts.back(),
            "ROI 校正：\nUI: left=0.000, top=0.000, width=1.000, height=0.100\n"
            "BATTLE: left=0.000, top=0.500, width=1.000, height=0.500\nTXT: 12");
  EXPECT_THAT(display.shown().statuses,
              Contains("執行中（校正模式，UI: left=0.000, top=0.000, width=1.000, height=0.100）"));
}

TEST(BoundedQueueTest, KeepsWhatMattersAndWakesOnAStop) {
  BoundedQueue<int> first(2, WhenFull::RefuseNew), newest(1, WhenFull::DropOldest);
  for (int item = 1; item <= 3; ++item) {
    first.put(item);
    newest.put(item);
  }
  EXPECT_THAT(first.take_all(), ElementsAre(1, 2));
  EXPECT_THAT(newest.take_all(), ElementsAre(3));

  std::jthread waiting([&](const std::stop_token& stop) { EXPECT_EQ(first.take(stop), std::nullopt); });
  std::this_thread::sleep_for(5ms);
  waiting.request_stop();
}

}  // namespace
}  // namespace corvane
