#include "spare/log/summary_handler.h"

#include <gtest/gtest.h>

#include <optional>
#include <thread>

#include "tests/support/temp_folder.h"

namespace corvane::logging {
namespace {

using namespace std::chrono_literals;

class AiSummaryHandlerTest : public testing::Test {
 protected:
  void open(AiSummaryHandler::Options options = {}) {
    options.clock = [this] { return now_; };
    handler_.emplace(file_, options);
  }
  void log(const char* logger, int level, const std::string& message) {
    handler_->handle({logger, level, message, {}});
  }

  testing_support::TempFolder folder_;
  const std::filesystem::path file_ = folder_.path() / "summary.log";
  TimePoint now_{};
  std::optional<AiSummaryHandler> handler_;
};

TEST_F(AiSummaryHandlerTest, WritesChatterAsCountsAheadOfTheNextRecord) {
  open();
  log("src.capture", INFO, "找到遊戲視窗 hwnd=0x1A2B pos=(10, 20)");
  log("src.input_sim", DEBUG, "AHK 按鍵送出 F5");
  log("src.capture", INFO, "找到遊戲視窗 hwnd=0x3C4D pos=(11, 22)");
  log("src.capture", WARNING, "written at once");
  now_ += 5s;
  log("src.input_sim", DEBUG, "INPUT_TRACE written, too");
  EXPECT_EQ(folder_.read("summary.log"),
            "written at once\n"
            "[SUM] window=5.0s total=3 unique=2 top=2\n"
            "[SUM] x2 src.capture: 找到遊戲視窗 hwnd=0xN pos=(N, N)\n"
            "[SUM] x1 src.input_sim: AHK 按鍵送出 F5\n"
            "INPUT_TRACE written, too\n");
}

TEST_F(AiSummaryHandlerTest, WritesWhatIsPendingAtTheEndAndOnlyTheTopEvents) {
  open({.summarize_predicate = [](const LogRecord&) { return true; }});
  for (const char* message : {"a", "b", "c", "d", "e", "f", "g", "h", "i", "i"}) log("x", ERROR, message);
  now_ -= 1min;  // the clock was set back
  handler_.reset();
  EXPECT_EQ(folder_.read("summary.log"),
            "[SUM] window=0.0s total=10 unique=9 top=8\n"
            "[SUM] x2 x: i\n[SUM] x1 x: a\n[SUM] x1 x: b\n[SUM] x1 x: c\n"
            "[SUM] x1 x: d\n[SUM] x1 x: e\n[SUM] x1 x: f\n[SUM] x1 x: g\n");
  open();
  handler_.reset();
  EXPECT_EQ(folder_.read("summary.log").find("total=0"), std::string::npos);
}

TEST_F(AiSummaryHandlerTest, CountsEveryRecordOfEveryThread) {
  open({.summarize_predicate = [](const LogRecord& record) { return record.level == INFO; }});
  const auto work = [this] {
    for (int i = 0; i < 100; ++i) log("x", i % 2 ? INFO : ERROR, "line");
  };
  { std::jthread one(work), two(work), three(work); }
  handler_.reset();
  std::string expected;
  for (int i = 0; i < 150; ++i) expected += "line\n";
  EXPECT_EQ(folder_.read("summary.log"),
            expected + "[SUM] window=0.0s total=150 unique=1 top=1\n[SUM] x150 x: line\n");
}

}  // namespace
}  // namespace corvane::logging
