#include "features/memory/location_tasks.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "tests/support/temp_folder.h"

namespace corvane {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr auto REMEMBER = OneClickAction::Remember;

std::vector<int> indices(const std::vector<OneClickMemoryTask>& tasks) {
  std::vector<int> result;
  for (const auto& task : tasks) result.push_back(task.index);
  return result;
}

TEST(OneClickTasks, EveryProfileHasItsList) {
  const struct {
    const char* label;
    std::size_t count;
    OneClickMemoryTask last;
  } cases[] = {
      {"通用", 28, {28, "共同-污染的祝福之地", 40, 483, true, REMEMBER}},
      {"妖精", 50, {50, "龍之谷-地監入口", 39, 508, true, REMEMBER}},
      {"王族", 51, {51, "龍之谷-地監入口", 37, 484, true, REMEMBER}},
      {"騎士", 50, {50, "龍之谷-地監入口", 35, 507, true, REMEMBER}},
      {" 法師　", 46, {46, "龍之谷-地監入口", 39, 484, true, REMEMBER}},
  };
  ASSERT_EQ(profile_definitions().size(), std::size(cases));
  for (const auto& [label, count, last] : cases) {
    const auto tasks = load_one_click_tasks_from_embedded(label);
    ASSERT_EQ(tasks.size(), count) << label;
    EXPECT_EQ(tasks.back(), last);
  }
  EXPECT_EQ(get_profile_definition(" 通用"), &profile_definitions()[0]);
  EXPECT_EQ(get_profile_definition("弓箭手"), nullptr);
  EXPECT_THAT(load_one_click_tasks_from_embedded("弓箭手"), IsEmpty());
}

TEST(OneClickTasks, TellsEntriesThatOnlyScroll) {
  for (const char* name : {"滾動軸拉到最下", "滾動 卷軸", "SCROLL 2", "scroll最下", "滾動　３"}) {
    EXPECT_TRUE(is_one_click_scroll_only_task(name)) << name;
  }
  for (const char* name : {"scroll", "卷軸2", "話島-旅館", "　", ""}) {
    EXPECT_FALSE(is_one_click_scroll_only_task(name)) << name;
  }
}

TEST(OneClickTasks, PlansFromTheStartAndTheSelection) {
  const auto tasks = load_one_click_tasks_from_embedded("通用");
  EXPECT_THAT(indices(plan_one_click_execution_tasks(tasks, 26, {})), ElementsAre(26, 27, 28));
  EXPECT_THAT(indices(plan_one_click_execution_tasks(tasks, 3, {1, 4, 20})), ElementsAre(4, 20));
  EXPECT_THAT(plan_one_click_execution_tasks(tasks, 5, {1, 4}), IsEmpty());
}

TEST(OneClickTasks, OptionsBeginWithTheNumber) {
  const OneClickMemoryTask tasks[] = {{7, "話島-旅館", 0, 0, true, REMEMBER},
                                      {1234, "x", 0, 0, true, REMEMBER}};
  EXPECT_THAT(build_one_click_start_options(tasks), ElementsAre("007 話島-旅館", "1234 x"));
}

class LocationFile : public testing::Test {
 protected:
  // What a profile makes of a location file with these contents.
  ProfileTasks load(const std::string& contents) {
    return load_one_click_profile_tasks(
        {"自訂", folder_.write("locations.txt", contents), ProfileSource::File});
  }
  std::string error(const std::string& contents) {
    const auto [tasks, status] = load(contents);
    EXPECT_THAT(tasks, IsEmpty());
    return status.text;
  }

  const testing_support::TempFolder folder_;
};

TEST_F(LocationFile, ReadsEveryFormThatTheFileMayTake) {
  const auto [tasks, status] = load(
      "\uFEFF# my places\r\n"
      "\r"
      " 話島-旅館 \t+41\t007\tRelative\tignored\n"
      "滾動 2\t-5\t1_000\tabsolute");
  EXPECT_THAT(tasks,
              ElementsAre(OneClickMemoryTask{1, "話島-旅館", 41, 7, true, REMEMBER},
                          OneClickMemoryTask{2, "滾動 2", -5, 1000, false, OneClickAction::ClickOnly}));
  EXPECT_EQ(status, info("已載入「自訂」座標 2 筆"));
}

TEST_F(LocationFile, TheFirstBadLineFailsTheWholeFile) {
  const struct {
    const char* line;
    const char* reason;
  } cases[] = {
      {"a\t1\t2", "欄位不足"},
      {"a\t1\t2\t", "欄位不足"},
      {"　\t1\t2\trelative", "欄位不足"},
      {"a\t\t2\trelative", "座標需為整數"},
      {"a\t1.5\t2\tnowhere", "座標需為整數"},
      {"a\t0x10\t2\trelative", "座標需為整數"},
      {"a\t1\t99999999999\trelative", "座標需為整數"},
      {"a\t1\t2\tnowhere", "mode 需為 relative 或 absolute"},
  };
  for (const auto& [line, reason] : cases) {
    EXPECT_EQ(error(std::string("#\n\nok\t1\t2\trelative\n") + line + "\nworse"),
              std::string("載入失敗：「自訂」座標檔錯誤（第 4 行格式錯誤：") + reason + "）");
  }
  EXPECT_EQ(error("a\xFF\t1\t2\trelative"), "載入失敗：「自訂」座標檔錯誤（檔案不是 UTF-8 編碼）");
}

TEST_F(LocationFile, SaysWhenThereIsNothing) {
  EXPECT_EQ(error("# none yet\n"), "「自訂」目前沒有資料");
  EXPECT_EQ(load_one_click_profile_tasks({"自訂", "/nowhere/at all", ProfileSource::File}).status.text,
            "「自訂」目前沒有資料");
  EXPECT_EQ(load_one_click_profile_tasks({"自訂", " ", ProfileSource::File}).status.text,
            "載入失敗：「自訂」座標檔錯誤（座標檔路徑為空）");
}

}  // namespace
}  // namespace corvane
