#include "features/points/named_points.h"

#include <gmock/gmock.h>

#include <limits>
#include <thread>

#include "base/timed_wait.h"
#include "platform/safe_file.h"
#include "tests/features/feature_fixture.h"

namespace corvane {
namespace {

using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::IsEmpty;

struct RecordingPointsCard final : RecordingCard<PointsCard> {
  std::vector<std::string> names;
  std::string selected;
  std::optional<ClickPoint> current;
  bool capturing = false;

  void show_points(std::vector<SavedPoint> points, std::string name) override {
    std::lock_guard lock(mutex_);
    names.clear();
    for (const SavedPoint& point : points) names.push_back(point.name);
    selected = std::move(name);
  }
  void show_current(ClickPoint point) override {
    std::lock_guard lock(mutex_);
    current = point;
  }
  void show_capturing(bool shown) override { capturing = shown; }
};

constexpr const char* POINTS = R"(text_click:
  fixed_point: {x: oops, y: 3}
  saved_points:
  - {name: '001', x: 30, y: 60}
  - {name: screen, x: 5, y: 7, relative_to_window: false}
  - {name: unset}
)";

class NamedPointsTest : public FeatureFixture {
 protected:
  NamedPointsTest() : FeatureFixture(POINTS) { readiness.ensure_ready(); }

  std::string click(const std::string& name) {
    card.actions.click(name);
    finish(*guard.workers().front());
    return card.last().status;
  }
  void capture() {
    card.actions.capture();
    finish(*guard.workers().at(1));
  }
  std::vector<SavedPoint> stored() const {
    return read_saved_points(ConfigManager(settings_file).get("text_click.saved_points", {}));
  }

  RecordingPointsCard card;
  NamedPoints points{services, card, folder.path() / "lists"};
};

TEST_F(NamedPointsTest, AGameThatClosesUnderTheClickIsNoFaultOfTheSender) {
  senders.back()->on_operation = [this](const auto&, const auto&) { return game_runs = false; };
  EXPECT_EQ(click("001"), "找不到遊戲視窗");
  EXPECT_EQ(senders.size(), 1);
}

TEST_F(NamedPointsTest, ClicksASavedPointInTheGame) {
  EXPECT_EQ(card.current, std::nullopt) << "never half a point";
  EXPECT_EQ(click("001"), "已點擊");
  EXPECT_EQ(click("screen"), "已點擊");
  EXPECT_THAT(sent(), ElementsAre("click 130,110", "click 5,7"));
  EXPECT_EQ(card.current, (ClickPoint{5, 7, false}));
  EXPECT_EQ(PointBook(settings).current(), card.current);
  EXPECT_EQ(click("unset"), "搜尋失敗：固定座標未設定");
  EXPECT_EQ(click("gone"), "點擊失敗：找不到清單座標");
  game_is_covered = true;
  EXPECT_EQ(click("001"), "搜尋失敗：點擊位置被遮住或在畫面外，請把面板移開");
  game_comes_to_front = false;
  EXPECT_EQ(click("001"), "送出失敗：前景鎖定失敗");
  game_runs = false;
  EXPECT_EQ(click("001"), "找不到遊戲視窗");
  EXPECT_EQ(sent().size(), 2u);
}

TEST_F(NamedPointsTest, HoldsPlacesWhereADesktopCanReach) {
  using Limits = std::numeric_limits<int>;
  card.actions.update("unset", {"far", {Limits::max(), Limits::min(), true}});
  EXPECT_EQ(click("far"), "已點擊");
  EXPECT_THAT(sent(), ElementsAre("click 32867,-32717"));
}

TEST_F(NamedPointsTest, AFailedClickGetsOneOtherSender) {
  senders.front()->close();
  EXPECT_EQ(click("001"), "已點擊");
  EXPECT_EQ(senders.size(), 2u);
  on_operation = [](const std::string&, const std::stop_token&) { return false; };
  senders.back()->on_operation = on_operation;
  EXPECT_EQ(click("001"), "搜尋失敗：標準輸入模式 滑鼠點擊失敗");
  EXPECT_EQ(senders.size(), 3u);
  EXPECT_THAT(sent(), ElementsAre("click 130,110"));
}

TEST_F(NamedPointsTest, ACaptureTakesThePointersPlaceUnderTheNextName) {
  pointer = {90, 260};
  capture();
  EXPECT_EQ(card.last().status, "已擷取固定座標：002 (-10, 210)（已寫入設定檔）");
  EXPECT_EQ(card.selected, "002");
  EXPECT_EQ(stored().back(), (SavedPoint{"002", {-10, 210, true}}));

  card.actions.apply("screen");
  game_runs = false;
  capture();
  EXPECT_EQ(stored().back(), (SavedPoint{"003", {90, 260, false}})) << "measured as the current point";
  card.actions.apply("001");
  capture();
  EXPECT_EQ(card.last().status, "擷取失敗：找不到遊戲視窗");
  EXPECT_FALSE(card.capturing);
  EXPECT_EQ(stored().size(), 5u);
}

TEST_F(NamedPointsTest, EditsKeepTheirPlaceAndTheirNamesApart) {
  card.actions.update("001", {"Gate", {1, 2, false}});
  EXPECT_EQ(card.last().status, "已更新座標：Gate");
  EXPECT_EQ(card.selected, "Gate");
  card.actions.update("Gate", {"screen", {}});
  EXPECT_EQ(card.last().status, "更新失敗：名稱重複");
  card.actions.update("001", {"x", {}});
  EXPECT_EQ(card.last().status, "更新失敗：找不到清單座標");
  card.actions.remove("unset");
  EXPECT_EQ(card.last().status, "已刪除座標：unset");
  card.actions.remove("unset");
  EXPECT_EQ(card.last().status, "刪除失敗：找不到清單座標");
  EXPECT_THAT(stored(), ElementsAre(SavedPoint{"Gate", {1, 2, false}}, SavedPoint{"screen", {5, 7, false}}));

  card.actions.export_all();
  const auto list = folder.path() / "lists" / "text_click_points.txt";
  EXPECT_EQ(card.last().status, "已匯出：" + list.string());
  EXPECT_EQ(platform::read_file(list), exported_points(stored()));
  std::filesystem::remove_all(folder.path() / "lists");
  folder.write("lists", "a file in the way");
  card.actions.export_all();
  EXPECT_EQ(card.last().status, "匯出失敗：無法寫入 TXT");

  std::filesystem::remove(settings_file);
  std::filesystem::create_directory(settings_file);
  card.actions.apply("Gate");
  EXPECT_EQ(card.last().status, "已套用座標：Gate（僅本次有效）");
  card.actions.remove("Gate");
  card.actions.remove("screen");
  EXPECT_EQ(card.last().status, "已刪除座標：screen（僅本次有效）");
  EXPECT_THAT(card.names, IsEmpty());
  card.actions.export_all();
  EXPECT_EQ(card.last().status, "匯出失敗：目前沒有座標");
}

TEST_F(NamedPointsTest, NothingChangesDuringAOneClickRunOrWithoutInput) {
  Worker run("run", poster(window));
  guard.watch(Feature::OneClickMemory, run);
  run.start(
      [](std::stop_token stop) -> Worker::EndReport {
        EXPECT_FALSE(wait_for(stop, 1min));
        return {};
      },
      {});
  card.forget();
  card.actions.click("001");
  card.actions.capture();
  card.actions.apply("001");
  card.actions.update("001", {"x", {}});
  card.actions.remove("001");
  card.actions.export_all();
  EXPECT_THAT(card.statuses(), ElementsAre("點擊失敗：一鍵記憶執行中", "擷取失敗：一鍵記憶執行中",
                                           "套用失敗：一鍵記憶執行中", "更新失敗：一鍵記憶執行中",
                                           "刪除失敗：一鍵記憶執行中", "匯出失敗：一鍵記憶執行中"));
  EXPECT_EQ(stored().size(), 3u);
  run.request_stop();
  finish(run);

  input_ready = false;
  readiness.recover(*senders.front(), "test");
  card.actions.apply("001");
  EXPECT_THAT(card.last().status, testing::StartsWith("環境未就緒"));
  EXPECT_EQ(card.current, std::nullopt);
}

TEST_F(NamedPointsTest, CapturesEditsAndClicksAtTheSameTimeLoseNoPoint) {
  PointBook book(settings);
  constexpr int CAPTURES = 60;
  {
    std::jthread capturing([&] {
      for (int i = 0; i < CAPTURES; ++i) book.add({i, 1, true});
    });
    std::jthread clicking([&] {
      for (int i = 0; i < CAPTURES; ++i) book.make_current(book.find("001")->place);
    });
    for (int i = 0; i < CAPTURES; ++i) book.update("screen", {"screen", {i, i, false}});
  }
  EXPECT_EQ(book.points().size(), 3u + CAPTURES);
  EXPECT_EQ(stored(), book.points());
}

}  // namespace
}  // namespace corvane
