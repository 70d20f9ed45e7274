#include <gmock/gmock.h>

#include <QLineEdit>

#include "features/chat/chat_settings.h"
#include "gui/widgets.h"
#include "tests/gui/controls.h"
#include "tests/startup/features_fixture.h"

namespace corvane {
namespace {

using testing::ElementsAre;
using testing_support::captioned;
using testing_support::eventually;

std::vector<std::string> texts(const std::vector<GameEvent>& events) {
  std::vector<std::string> texts;
  for (const GameEvent& event : events) texts.push_back(event.text);
  return texts;
}

TEST_F(FeaturesTest, EveryTemplateOfAFreshInstallationArrivesLineByLine) {
  Program program(settings_file_, TRADE_PAGE);
  const ChatTemplates templates = load_chat_templates(program.settings);
  ASSERT_EQ(templates.rows().size(), 4U);
  for (const ChatTemplate& row : templates.rows()) {
    testing_support::choose(captioned<QComboBox>(program.window, "模板"), to_qt(row.name));
    testing_support::settle();
    captioned<QLineEdit>(program.window, "間隔(秒)")->setText("0.2");
    press(program.window, "開始自動打字");
    const auto messages = chat_messages(row.text);
    ASSERT_TRUE(eventually([&] { return game_.events("chat").size() > messages.size(); }, 30'000));
    press(program.window, "停止");
    ASSERT_TRUE(eventually([&] { return shows(program.window, "已停止"); }, 20'000));

    const auto said = texts(game_.events("chat"));
    for (std::size_t i = 0; i < said.size(); ++i) EXPECT_EQ(said[i], messages[i % messages.size()]);
    game_.forget();
  }
  EXPECT_TRUE(program.features.shut_down());
}

TEST_F(FeaturesTest, AQuickPhraseArrivesTypedAndPasted) {
  for (const std::string mode : {"unicode_input", "clipboard_paste"}) {
    folder_.write("tarnwick.yaml", "input: {injection_mode: sendinput, remember_send_mode: " + mode + "}\n");
    Program program(settings_file_, TRADE_PAGE);
    captioned<QLineEdit>(program.window, "1.")->setText(R"( 你好，\f2 謝謝~ )");
    press(program.window, "送出");
    EXPECT_TRUE(eventually([&] { return shows(program.window, "已送出"); }, 20'000));
    ASSERT_TRUE(game_.wait_for_count("chat", 1));
    EXPECT_THAT(texts(game_.events("chat")), ElementsAre(R"(你好，\f2 謝謝~)"));
    EXPECT_EQ(game_.events("paste").size(), mode == "clipboard_paste" ? 1U : 0U);
    EXPECT_TRUE(program.features.shut_down());
    game_.forget();
  }
}

TEST_F(FeaturesTest, LeavingAPartyGivesTheGameExactlyItsStrokes) {
  Program program(settings_file_, TRADE_PAGE);
  press(program.window, "一鍵退隊");
  ASSERT_TRUE(eventually([&] { return shows(program.window, "退隊完成"); }, 20'000));
  ASSERT_TRUE(game_.wait_until([](const std::vector<GameEvent>& events) {
    return !events.empty() && events.back().event == "key" && events.back().scan == 1 && !events.back().press;
  }));
  std::vector<std::string> strokes;
  for (const GameEvent& event : game_.events()) {
    const std::string way = event.press ? " down" : " up";
    if (event.event == "key") strokes.push_back(std::to_string(event.scan) + way);
    if (event.event == "click")
      strokes.push_back(std::to_string(event.x) + "," + std::to_string(event.y) + way);
  }
  EXPECT_THAT(strokes, ElementsAre("29 down", "46 down", "46 up", "29 up", "20,58 down", "20,58 up",
                                   "20,58 down", "20,58 up", "1 down", "1 up"));
  EXPECT_TRUE(program.features.shut_down());
}

}  // namespace
}  // namespace corvane
