#include "tests/input/sender_operations.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include <functional>

#include "input/scan_codes.h"
#include "platform/clipboard.h"
#include "platform/window_calls.h"

namespace corvane {
namespace {

using namespace std::chrono_literals;

// The game counts the keys behind an E0 from here on.
constexpr int INSERT_IN_THE_GAME = 110;

struct Operation {
  std::string name;
  std::function<SendResult(InputSender&)> run;
  std::string kind;  // which of the game's events count
  std::vector<std::string> reaches;
};

std::string describe(const GameEvent& event) {
  const char* const way = event.press ? "press" : "release";
  if (event.event == "key") return fmt::format("{} {}", way, event.scan);
  if (event.event == "click") return fmt::format("{} {},{}", way, event.x, event.y);
  return event.text;
}

// The game acts on a press: the release may still be on its way and belong to the next operation's events.
bool all_is_released(const std::vector<GameEvent>& events) {
  std::ptrdiff_t down = 0;
  for (const GameEvent& event : events) {
    if ((event.event == "key" || event.event == "click") && !event.repeat) down += event.press ? 1 : -1;
  }
  return down == 0;
}

std::vector<std::string> press_and_release(int scan_code) {
  return {fmt::format("press {}", scan_code), fmt::format("release {}", scan_code)};
}

std::vector<Operation> operations(platform::WinPoint origin) {
  const auto line = [](const char* name, std::string text, ChatLineOptions options = {}) {
    return Operation{
        name,
        [text, options](InputSender& sender) { return sender.send_command_text_and_enter(text, options); },
        "chat",
        {text}};
  };
  const auto paste = [](const char* name, PasteMethod method) {
    return Operation{name,
                     [method, name](InputSender& sender) {
                       EXPECT_TRUE(platform::set_clipboard_text(name));
                       return sender.paste_and_enter({.method = method});
                     },
                     "chat",
                     {name}};
  };
  return {
      {"tap Esc", [](auto& sender) { return sender.tap_scancode(SCAN_ESC); }, "key",
       press_and_release(SCAN_ESC)},
      {"tap F12", [](auto& sender) { return sender.tap_scancode(88, 0ms); }, "key", press_and_release(88)},
      {"tap Insert", [](auto& sender) { return sender.tap_scancode(SCAN_INSERT, 25ms, true); }, "key",
       press_and_release(INSERT_IN_THE_GAME)},
      {"tap C with Ctrl held",
       [](auto& sender) {
         EXPECT_EQ(sender.hold_scancode(SCAN_LEFT_CTRL), SendResult::Ok);
         const SendResult tapped = sender.tap_scancode(SCAN_C);
         EXPECT_TRUE(sender.release_scancode(SCAN_LEFT_CTRL));
         return tapped;
       },
       "key",
       {"press 29", "press 46", "release 46", "release 29"}},
      {"click",
       [origin](auto& sender) {
         return sender.left_click(origin.x + 320, origin.y + 17, {.move_settle = 0ms, .hold = 20ms});
       },
       "click",
       {"press 320,17", "release 320,17"}},
      {"click in place",
       [](auto& sender) { return sender.left_click_in_place(20ms); },
       "click",
       {"press 320,17", "release 320,17"}},
      line("chat line", "/記憶 Aa 龍之谷 1,2"),
      line("quick chat line", "😀😀 ㄅAAaa", {.text_key_delay = 0ms, .final_settle = 0ms}),
      paste("貼上 Shift+Insert", PasteMethod::ShiftInsert),
      paste("貼上 Ctrl+V", PasteMethod::CtrlV),
  };
}

}  // namespace

void expect_operations_reach_the_game(InputSender& sender, GameClient& game) {
  const auto origin = platform::ClientToScreen(game.window(), {0, 0});
  ASSERT_TRUE(origin);
  for (const Operation& operation : operations(*origin)) {
    SCOPED_TRACE(operation.name);
    game.forget();
    EXPECT_EQ(operation.run(sender), SendResult::Ok);
    game.wait_for_count(operation.kind, operation.reaches.size());
    EXPECT_TRUE(game.wait_until(all_is_released));
    std::vector<std::string> reached;
    for (const GameEvent& event : game.events(operation.kind)) reached.push_back(describe(event));
    EXPECT_THAT(reached, testing::ElementsAreArray(operation.reaches));
  }
}

}  // namespace corvane
