#include "features/chat/chat_templates.h"

#include <gmock/gmock.h>

#include <functional>

namespace corvane {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

TEST(ChatMessages, AreTheTrimmedLinesOfAText) {
  EXPECT_THAT(chat_messages(" 甲 \n\n　乙 丙　\r\n"), ElementsAre("甲", "乙 丙"));
  EXPECT_THAT(chat_messages("a\vb\fc\x1C"
                            "d\x1D"
                            "e\x1E"
                            "f\u0085g\u2028h\u2029i\rj"),
              ElementsAre("a", "b", "c", "d", "e", "f", "g", "h", "i", "j"));
  EXPECT_THAT(chat_messages(" \n　"), IsEmpty());
}

TEST(ChatTemplates, EditsKeepNamesUniqueAndOneTemplateActive) {
  using Rows = std::vector<ChatTemplate>;
  const Rows start = {{"甲", "1"}, {"a", "2"}, {"丙", "3"}};
  const struct {
    std::function<TemplateEdit(ChatTemplates&)> edit;
    std::string text;
    Rows rows;
    std::string active;
  } cases[] = {
      {[](auto& t) { return t.activate(" a "); }, "已套用模板：a", start, "a"},
      {[](auto& t) { return t.activate("A"); }, "模板不存在", start, "丙"},

      {[](auto& t) {
         return t.add({" A　", " x\ny "});
       },
       "已新增模板：A",
       {start[0], start[1], start[2], {"A", "x\ny"}},
       "A"},
      {[](auto& t) {
         return t.add({"　", "x"});
       },
       "新增失敗：模板名稱不可空白", start, "丙"},
      {[](auto& t) {
         return t.add({"x", "　"});
       },
       "新增失敗：模板內容不可空白", start, "丙"},
      {[](auto& t) {
         return t.add({" 甲", "x"});
       },
       "新增失敗：模板名稱重複", start, "丙"},

      {[](auto& t) {
         return t.change("a", {"乙", "x"});
       },
       "已更新模板：乙",
       {start[0], {"乙", "x"}, start[2]},
       "乙"},
      {[](auto& t) {
         return t.change("甲", {"甲", "x"});
       },
       "已更新模板：甲",
       {{"甲", "x"}, start[1], start[2]},
       "甲"},
      {[](auto& t) {
         return t.change("a", {"甲", "x"});
       },
       "更新失敗：模板名稱重複", start, "丙"},
      {[](auto& t) {
         return t.change("乙", {"乙", "x"});
       },
       "更新失敗：模板不存在", start, "丙"},

      {[](auto& t) { return t.remove("a"); }, "已刪除模板：a", {start[0], start[2]}, "甲"},
      {[](auto& t) { return t.remove("甲"); }, "已刪除模板：甲", {start[1], start[2]}, "a"},
      {[](auto& t) { return t.remove("乙"); }, "刪除失敗：模板不存在", start, "丙"},
  };
  for (const auto& c : cases) {
    ChatTemplates templates(start, "丙");
    EXPECT_EQ(c.edit(templates).text, c.text);
    EXPECT_EQ(templates.rows(), c.rows) << c.text;
    EXPECT_EQ(templates.active().name, c.active) << c.text;
  }
}

TEST(ChatTemplates, TheLastOneStays) {
  ChatTemplates templates({{"甲", "1"}}, "");
  EXPECT_EQ(templates.remove("乙").text, "刪除失敗：模板不存在");
  EXPECT_EQ(templates.remove("甲").text, "刪除失敗：至少保留一個模板");
  EXPECT_EQ(templates.active().text, "1");
}

}  // namespace
}  // namespace corvane
