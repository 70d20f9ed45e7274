#include "spare/screen/text_finder.h"

#include <gtest/gtest.h>

#include <stdexcept>

#include "tests/support/recording_sender.h"

namespace corvane {
namespace {

using namespace std::chrono_literals;

struct Lines final : TextEngine {
  std::vector<OcrLine> read(const Picture&, std::stop_token) override {
    if (fails) throw std::runtime_error("no");
    return ++readings < 3 ? std::vector<OcrLine>() : lines;
  }
  std::vector<OcrLine> lines{{"古魯丁村 1F", 0.9, {40, 10, 61, 30}, {}},
                             {"古魯丁村 1F", 0.9, {0, 50, 9, 60}, {}}};
  int readings = 0;
  bool fails = false;
};

TEST(TextFinder, ClicksTheMiddleOfTheFirstTextThatFits) {
  Lines engine;
  RecordingSender sender;
  WindowRecord game{1, -1000, 50, 100, 100, ""};
  const auto click = [&](const char* text, std::stop_token stop = {}) {
    return click_text(
        {text, 0.5, 0.9}, game, {0ms, 0ms, {}}, [](auto&) { return Picture(9, 9, 3); }, engine, sender, stop);
  };
  EXPECT_EQ(click("古魯丁村"), "已送出");
  EXPECT_EQ(sender.sent(), std::vector<std::string>{"click -949,70"}) << "half a pixel goes toward zero";
  EXPECT_EQ(click("說話之島"), "送出失敗：找不到目標文字");
  EXPECT_EQ(click(""), "送出失敗：找不到目標文字");
  std::stop_source stopped;
  stopped.request_stop();
  EXPECT_EQ(click("古魯丁村", stopped.get_token()), "送出失敗：找不到目標文字");
  EXPECT_EQ(sender.sent().size(), 1);
  sender.close();
  EXPECT_EQ(click("古魯丁村"), "送出失敗：高相容輸入模式滑鼠點擊失敗");
  engine.fails = true;
  EXPECT_EQ(click("古魯丁村"), "送出失敗：文字辨識失敗");
  game.width = 0;
  EXPECT_EQ(click("古魯丁村"), "送出失敗：遊戲視窗尺寸無效");
}

TEST(TextFinder, KnowsTheLocationInACommand) {
  const std::pair<const char*, const char*> cases[] = {{"", ""},
                                                       {" 古魯丁村 ", "古魯丁村"},
                                                       {"/記憶 \\", ""},
                                                       {"/記憶 \\fR", "fR"},
                                                       {"/記憶 \\古", "古"},
                                                       {"/記憶 \\fR 古魯\\丁", "古魯\\丁"},
                                                       {"/記憶 \\fR1F大廳", "F大廳"}};
  for (const auto& [command, name] : cases) EXPECT_EQ(location_in_command(command), name) << command;
}

}  // namespace
}  // namespace corvane
