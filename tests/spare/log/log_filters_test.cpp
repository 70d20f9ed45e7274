#include "spare/log/log_filters.h"

#include <gtest/gtest.h>

namespace corvane::logging {
namespace {

using namespace std::chrono_literals;

TEST(NormalizeMessage, ReplacesNumbersAndKeepsWhatTellsEventsApart) {
  const std::pair<const char*, const char*> cases[] = {
      {"按下 F4 共 12 次，耗時 1.25 秒", "按下 F4 共 N 次，耗時 N.N 秒"},
      {"hwnd=0x1A2B3C pos=(640, 480)", "hwnd=0xN pos=(N, N)"},
      {"x3 F12 f5 F123 abc123 ver2.0.1 X10", "x3 F12 f5 F123 abc123 verN.N.N X10"},
      {"F1.5 x2.5", "F1.N x2.N"},
      {"AHK 按鍵送出 F5 x2 延遲 0.35s", "AHK 按鍵送出 F5 x2 延遲 N.Ns"},
      {"Win32 左鍵點擊送出 (812, 433)", "Win32 左鍵點擊送出 (N, N)"},
      {"第3輪", "第N輪"},
      {"第F3輪", "第F3輪"},
      {"座標 １２３ 與 123", "座標 N 與 N"},
      {"id_42_7", "id_N_N"},
      {"-5 +7 3rd", "-N +N 3rd"},
      {"0X1F 0x1g", "0X1F 0x1g"},
      {"", ""},
  };
  for (const auto& [text, expected] : cases) EXPECT_EQ(normalize_message(text), expected);
}

TEST(RateLimitFilter, DropsRepeatsUntilTheIntervalIsOver) {
  TimePoint now{};
  RateLimitFilter filter(2s, {.predicate = [](const LogRecord& record) { return record.level < WARNING; },
                              .key_fn = {},
                              .clock = [&] { return now; }});
  const auto passes = [&](std::chrono::milliseconds at, const char* message, int level = INFO) {
    now = TimePoint(at);
    return filter.filter({"a", level, message, {}});
  };
  EXPECT_TRUE(passes(0ms, "try 1"));
  EXPECT_FALSE(passes(1900ms, "try 2"));
  EXPECT_TRUE(passes(1900ms, "other"));
  EXPECT_TRUE(passes(1900ms, "try 3", WARNING));
  // The window runs from the record that passed, not from the one dropped.
  EXPECT_TRUE(passes(2000ms, "try 4"));
  EXPECT_TRUE(RateLimitFilter(-1s).filter({"a", INFO, "", {}}));
}

TEST(TrackedLogFilter, KeepsWhatMattersAndInputTraces) {
  struct Case {
    const char* logger;
    int level;
    const char* message;
    bool passes;
  };
  const Case cases[] = {
      {"any", WARNING, "x", true},
      {"src.input_sim", DEBUG, "INPUT_TRACE x", true},
      {"src.input_sim", DEBUG, "x INPUT_TRACE", false},
      {"src.input_sim", 15, "INPUT_TRACE x", false},
      {"src.input_sim2", DEBUG, "INPUT_TRACE x", false},
  };
  TrackedLogFilter with_traces;
  TrackedLogFilter without_traces(INFO, false);
  for (const Case& c : cases) {
    EXPECT_EQ(with_traces.filter({c.logger, c.level, c.message, {}}), c.passes) << c.logger << c.level;
    EXPECT_EQ(without_traces.filter({c.logger, c.level, c.message, {}}), c.level >= INFO);
  }
}

}  // namespace
}  // namespace corvane::logging
