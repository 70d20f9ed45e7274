#include "features/chat/chat_settings.h"

#include <gmock/gmock.h>

#include "tests/support/temp_folder.h"

namespace corvane {
namespace {

using testing_support::TempFolder;

TEST(ChatTemplateSettings, AFreshStartSeedsTheBuiltInOnesOnce) {
  TempFolder folder;
  const auto file = folder.write("settings.yaml", "");
  {
    ConfigManager settings(file);
    const ChatTemplates seeded = load_chat_templates(settings);
    ASSERT_EQ(seeded.rows().size(), 4U);
    EXPECT_EQ(seeded.active(), (ChatTemplate{"賣加速術", R"(加速3次\f21300 通體各\f3500)"}));
  }
  ConfigManager next_start(file);
  const ChatTemplates stored = load_chat_templates(next_start);
  EXPECT_EQ(stored.rows().at(1).text, "巡邏中，歡迎私訊。\n有需要請密。");
  EXPECT_EQ(stored.active().name, "賣加速術");
}

TEST(ChatTemplateSettings, TheLastChatTextBecomesATemplateWhenNoneIsLeft) {
  TempFolder folder;
  ConfigManager settings(
      folder.write("settings.yaml",
                   "input: {auto_type_text: \" 甲\\n乙 \", auto_type_templates: [{name: x, text: ' '}]}\n"));
  const ChatTemplates templates = load_chat_templates(settings);
  EXPECT_EQ(templates.rows(), (std::vector<ChatTemplate>{{"自訂模板", "甲\n乙"}}));
}

TEST(ChatTemplateSettings, StoredRowsAreTakenAsTheyAreAndNothingIsWritten) {
  TempFolder folder;
  const std::string stored =
      "input:\n  auto_type_templates: [{name: ' 甲 ', text: 1}, 5, {name: 甲, text: 2}, {name: 乙, text: "
      "3}]\n"
      "  auto_type_active_template: 丙  # gone\n";
  ConfigManager settings(folder.write("settings.yaml", stored));
  const ChatTemplates templates = load_chat_templates(settings);
  EXPECT_EQ(templates.rows(), (std::vector<ChatTemplate>{{"甲", "1"}, {"乙", "3"}}));
  EXPECT_EQ(templates.active().name, "甲");
  EXPECT_EQ(folder.read("settings.yaml"), stored);
}

TEST(ChatTemplateSettings, NamesThatLookLikeOtherValuesStayTexts) {
  TempFolder folder;
  const auto file = folder.write("settings.yaml", "");
  const std::vector<ChatTemplate> rows = {{"001", "true"}, {"true", "~"}, {"1e3", R"(\f2 甲: # 乙)"}};
  {
    ConfigManager settings(file);
    ASSERT_TRUE(store_chat_templates(settings, ChatTemplates(rows, "true"), TemplateChange::Rows));
  }
  ConfigManager next_start(file);
  const ChatTemplates templates = load_chat_templates(next_start);
  EXPECT_EQ(templates.rows(), rows);
  EXPECT_EQ(templates.active().name, "true");
}

TEST(ChatTemplateSettings, WhatIsNoListStaysInTheFile) {
  TempFolder folder;
  const std::string stored = "input: {auto_type_templates: 我的話, auto_type_quick_phrases: {a: b}}\n";
  ConfigManager settings(folder.write("settings.yaml", stored));
  EXPECT_EQ(load_chat_templates(settings).rows().size(), 4U);
  EXPECT_EQ(load_quick_phrases(settings)[0], "加速 通體");
  EXPECT_EQ(folder.read("settings.yaml"), stored);
}

TEST(QuickPhraseSettings, OnlyFourEmptyOnesAreReplacedAndStored) {
  const QuickPhrases defaults = {"加速 通體", "你有隊伍 要退隊才能通體", "組隊 才能通體", "謝~"};
  const struct {
    const char* stored;
    QuickPhrases phrases;
    bool written;
  } cases[] = {
      {"input: {}\n", defaults, false},
      {"input: {auto_type_quick_phrases: }\n", defaults, true},
      {"input: {auto_type_quick_phrases: ['', ' ', '', '', 五]}\n", defaults, true},
      {"input: {auto_type_quick_phrases: [' 一 ']}\n", {"一", "", "", ""}, false},
      {"input: {auto_type_quick_phrases: [a, b, c, d, e]}\n", {"a", "b", "c", "d"}, false},
  };
  for (const auto& c : cases) {
    TempFolder folder;
    ConfigManager settings(folder.write("settings.yaml", c.stored));
    EXPECT_EQ(load_quick_phrases(settings), c.phrases) << c.stored;
    EXPECT_EQ(folder.read("settings.yaml") != c.stored, c.written) << c.stored;
  }
}

}  // namespace
}  // namespace corvane
