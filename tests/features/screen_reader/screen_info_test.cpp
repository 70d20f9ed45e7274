#include "features/screen_reader/screen_info.h"

#include <gmock/gmock.h>

#include <deque>

#include "tests/screen/scripted_reader.h"
#include "tests/support/temp_folder.h"

namespace corvane {
namespace {

using testing::ElementsAre;

class Card final : public ScreenInfoCard {
 public:
  void update_screen_info_status(std::string text) override {
    std::lock_guard lock(mutex_);
    shown_.push_back(std::move(text));
  }
  void set_screen_info_running(bool running) override {
    update_screen_info_status(running ? "<running>" : "<idle>");
  }
  void update_screen_info_perf(std::string) override {}
  void update_screen_info_text(std::string) override {}
  void update_screen_info_region_texts(std::string, std::string, std::string) override {}

  std::vector<std::string> take() {
    std::lock_guard lock(mutex_);
    return std::exchange(shown_, {});
  }

 private:
  std::mutex mutex_;
  std::vector<std::string> shown_;
};

class ScreenInfoTest : public testing::Test {
 protected:
  ScreenInfoTest() {
    tools.open_engine = [this](const RecognitionOverrides&) {
      return works ? OpenedTextEngine{std::make_unique<ScriptedEngine>(), &scripted_vision(), ""}
                   : OpenedTextEngine{nullptr, nullptr, "no data"};
    };
    // No game: the reader waits for it.
    tools.open_desktop = [] {
      return DesktopView{.find_game_window = [] { return std::nullopt; },
                         .measure_again = {},
                         .window_in_front = {},
                         .take_game_picture = {},
                         .take_screen_picture = {}};
    };
  }

  // Until the reader has ended and the window's thread knows.
  void run_until_idle() {
    while (guard.running(Feature::ScreenReader)) {
      std::unique_lock lock(mutex);
      std::deque<std::function<void()>> work = std::exchange(posted, {});
      lock.unlock();
      for (const auto& item : work) item();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
  }

  std::atomic<bool> works = true;
  ReaderTools tools;
  testing_support::TempFolder folder;
  ConfigManager settings{folder.write("settings.yaml", "a: 1")};
  FeatureGuard guard;
  Card card;
  std::mutex mutex;
  std::deque<std::function<void()>> posted;
  const PostToUi post = [this](std::function<void()> work) {
    std::lock_guard lock(mutex);
    posted.push_back(std::move(work));
  };
};

TEST_F(ScreenInfoTest, StartsAndStopsAsThePlayerAsks) {
  ScreenInfo reader(settings, guard, card, post, tools);
  reader.on_ui_stop_screen_info();
  EXPECT_THAT(card.take(), ElementsAre("已停止"));

  for (int run = 0; run < 2; ++run) {
    reader.on_ui_start_screen_info(0.5, false);
    std::vector<std::string> shown;
    while (shown.empty() || shown.back() != "執行中（等待遊戲視窗）") {
      for (std::string& text : card.take()) shown.push_back(std::move(text));
    }
    EXPECT_THAT(shown, ElementsAre("<running>", "讀取中", "執行中（等待遊戲視窗）"));
    reader.on_ui_start_screen_info(0.5, false);
    reader.on_ui_stop_screen_info();
    reader.on_ui_start_screen_info(0.5, false);
    run_until_idle();
    shown = card.take();
    std::erase(shown, "執行中（等待遊戲視窗）");
    EXPECT_THAT(shown, ElementsAre("讀取中", "停止中（等待本輪 OCR 結束）", "讀取中", "已停止", "<idle>"));
  }
}

TEST_F(ScreenInfoTest, AFailedStartStaysReadable) {
  ScreenInfo reader(settings, guard, card, post, tools);
  works = false;
  reader.on_ui_start_screen_info(std::nullopt, false);
  run_until_idle();
  EXPECT_THAT(card.take(), ElementsAre("<running>", "讀取中",
                                       "讀取失敗：rapidocr 初始化失敗（初始化錯誤：no data）", "<idle>"));
  settings.set("screen_info.min_interval_sec", "soon");
  reader.on_ui_start_screen_info(1, false);
  EXPECT_THAT(card.take(), ElementsAre("啟動失敗", "<idle>"));
}

}  // namespace
}  // namespace corvane
