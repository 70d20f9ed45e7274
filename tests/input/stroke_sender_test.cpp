#include "input/stroke_sender.h"

#include <gmock/gmock.h>

#include <functional>
#include <latch>
#include <set>
#include <thread>

#include "base/text_utils.h"
#include "input/scan_codes.h"

namespace corvane {
namespace {

using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::ElementsAreArray;
using testing::IsEmpty;

// Writes down every stroke, warning and text, refuses the strokes that a test names, and knows what is down.
struct Desk {
  std::mutex mutex;
  std::vector<std::string> log;
  std::vector<std::string> refused;
  std::multiset<std::string> down;
  platform::WinPoint pointer{};
  int looks_with_alt_down = 0;  // until the player lets go of it
  std::size_t typeable = 1000;  // characters until typing is refused
  bool reader_hangs = false;
  std::function<void()> on_stroke = [] {};

  bool stroke(const std::string& name) {
    {
      std::lock_guard lock(mutex);
      log.push_back(name);
      if (std::ranges::count(refused, name) > 0) return false;
      if (name[0] == '+') down.insert(name.substr(1));
      if (name[0] == '-') down.erase(name.substr(1));
    }
    on_stroke();
    return true;
  }
};

std::string name_of(Key key) {
  switch (key.scan_code) {
    case SCAN_ESC:
      return "Esc";
    case SCAN_ENTER:
      return "Enter";
    case SCAN_LEFT_CTRL:
      return "Ctrl";
    case SCAN_LEFT_SHIFT:
      return "Shift";
    case SCAN_V:
      return "V";
    case SCAN_INSERT:
      return key.extended ? "Insert" : "Keypad0";
    default:
      return "?";
  }
}

class FakeMouse : public Mouse {
 public:
  FakeMouse(Desk& desk, std::string name) : desk_(desk), name_(std::move(name)) {}
  bool move_to(int x, int y, const Pause&) override {
    desk_.pointer = {x, y};
    return desk_.stroke(name_ + " to " + std::to_string(x) + "," + std::to_string(y));
  }
  bool press_left() override { return desk_.stroke("+" + name_); }
  bool release_left() override { return desk_.stroke("-" + name_); }
  std::optional<platform::WinPoint> left_at(Button button, platform::WinPoint place, const Pause&) override {
    desk_.pointer = place;
    if (!(button == Button::Down ? press_left() : release_left())) return std::nullopt;
    return desk_.pointer;
  }

 private:
  Desk& desk_;
  std::string name_;
};

class FakeDevice : public StrokeDevice {
 public:
  explicit FakeDevice(Desk& desk) : desk_(desk) {}
  std::string_view label() const override { return "Fake"; }
  bool press_key(Key key) override { return desk_.stroke("+" + name_of(key)); }
  bool release_key(Key key) override { return desk_.stroke("-" + name_of(key)); }
  std::vector<Mouse*> mice() override { return {&first_, &second_}; }
  platform::ShortcutModifiers shortcut_modifiers() override {
    return {.control = false, .alt = desk_.looks_with_alt_down-- > 0, .super = false};
  }
  std::size_t type_text(std::u32string_view text, std::chrono::milliseconds delay,
                        const Pause& pause) override {
    std::size_t typed = 0;
    if (desk_.reader_hangs) throw platform::ReaderHangs();
    while (typed < std::min(text.size(), desk_.typeable)) {
      desk_.stroke(from_code_points(text.substr(typed++, 1)));
      if (!pause(delay)) break;
    }
    return typed;
  }
  bool set_clipboard(std::string_view text) override {
    return !text.empty() && desk_.stroke("copy " + std::string(text));
  }
  void warn(ChatTrouble trouble) override {
    desk_.stroke("trouble " + std::to_string(static_cast<int>(trouble)));
  }
  void warn_unit_refused(char16_t unit) override { desk_.stroke("refused " + std::to_string(unit)); }
  void close() override { desk_.stroke("close"); }

 private:
  Desk& desk_;
  FakeMouse first_{desk_, "mouse"};
  FakeMouse second_{desk_, "spare"};
};

std::string trouble(ChatTrouble trouble) {
  return "trouble " + std::to_string(static_cast<int>(trouble));
}

class StrokeSenderTest : public testing::Test {
 protected:
  Desk desk;
  std::unique_ptr<InputSender> owner = std::make_unique<StrokeSender>(std::make_unique<FakeDevice>(desk));
  InputSender& sender = *owner;
};

const ChatLineOptions QUICK_LINE{.prepare_chat = false, .text_key_delay = 0ms, .final_settle = 0ms};
const PasteOptions QUICK_PASTE{.prepare_chat = false, .paste_settle = 0ms};

TEST_F(StrokeSenderTest, ARefusedStrokeEndsTheStepOrTakesTheNextWay) {
  const std::vector<std::string> shift_insert{"+Shift", "+Insert", "-Insert", "-Shift"};
  const std::vector<std::string> ctrl_v{"+Ctrl", "+V", "-V", "-Ctrl"};
  const std::vector<std::string> enter{"+Enter", "-Enter"};
  const auto all = [](std::initializer_list<std::vector<std::string>> parts) {
    std::vector<std::string> joined;
    for (const auto& part : parts) joined.insert(joined.end(), part.begin(), part.end());
    return joined;
  };
  const std::string no_shift_insert = trouble(ChatTrouble::ShiftInsertFailed);
  const std::string no_ctrl_v = trouble(ChatTrouble::CtrlVFailed);

  struct Case {
    std::string name;
    std::vector<std::string> refused;
    std::function<SendResult(InputSender&)> run;
    bool succeeds;
    std::vector<std::string> strokes;
  };
  const auto tap = [](InputSender& s) { return s.tap_scancode(SCAN_ESC, 0ms); };
  const auto click = [](InputSender& s) { return s.left_click(3, 4, {.move_settle = 0ms, .hold = 0ms}); };
  const auto paste = [](InputSender& s) { return s.paste_and_enter(QUICK_PASTE); };
  const auto paste_ctrl_v = [](InputSender& s) {
    PasteOptions options = QUICK_PASTE;
    options.method = PasteMethod::CtrlV;
    return s.paste_and_enter(options);
  };
  const Case cases[] = {
      {"press of a tap", {"+Esc"}, tap, false, {"+Esc"}},
      {"press of a click",
       {"+mouse"},
       click,
       true,
       {"mouse to 3,4", "+mouse", "spare to 3,4", "+spare", "-spare"}},
      {"every move", {"mouse to 3,4", "spare to 3,4"}, click, false, {"mouse to 3,4", "spare to 3,4"}},
      {"press of a click in place",
       {"+mouse"},
       [](InputSender& s) { return s.left_click_in_place(0ms); },
       true,
       {"+mouse", "+spare", "-spare"}},
      {"modifier", {"+Shift"}, paste, true, all({{"+Shift", no_shift_insert}, ctrl_v, enter})},
      {"key behind a modifier",
       {"+Insert"},
       paste,
       true,
       all({{"+Shift", "+Insert", "-Shift", no_shift_insert}, ctrl_v, enter})},
      {"Ctrl+V first",
       {"+V"},
       paste_ctrl_v,
       true,
       all({{"+Ctrl", "+V", "-Ctrl", no_ctrl_v}, shift_insert, enter})},
      {"both ways to paste",
       {"+Insert", "+V"},
       paste,
       false,
       {"+Shift", "+Insert", "-Shift", no_shift_insert, "+Ctrl", "+V", "-Ctrl"}},
      {"modifier's release",
       {"-Shift"},
       paste,
       false,
       all({shift_insert, {"-Shift", trouble(ChatTrouble::ShiftNotReleased), "-Shift", "-Shift"}})},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.name);
    Desk fresh;
    fresh.refused = c.refused;
    StrokeSender one(std::make_unique<FakeDevice>(fresh));
    EXPECT_EQ(c.run(one), c.succeeds ? SendResult::Ok : SendResult::Refused);
    EXPECT_THAT(fresh.log, ElementsAreArray(c.strokes));
  }
}

TEST_F(StrokeSenderTest, ARefusedReleaseIsTriedAgainBeforeTheNextStroke) {
  desk.refused = {"-Shift"};
  EXPECT_NE(sender.paste_and_enter(QUICK_PASTE), SendResult::Ok);
  EXPECT_THAT(desk.down, ElementsAre("Shift"));
  EXPECT_NE(sender.tap_scancode(SCAN_ENTER, 0ms), SendResult::Ok);
  EXPECT_NE(sender.left_click(1, 2, {0ms, 0ms}), SendResult::Ok);

  desk.refused.clear();
  desk.log.clear();
  EXPECT_EQ(sender.tap_scancode(SCAN_ENTER, 0ms), SendResult::Ok);
  EXPECT_THAT(desk.log, ElementsAre("-Shift", "+Enter", "-Enter"));
  EXPECT_THAT(desk.down, IsEmpty());
}

TEST_F(StrokeSenderTest, NoKeyGoesOutWhileThePlayerHoldsAModifier) {
  desk.looks_with_alt_down = 1'000'000;
  EXPECT_EQ(sender.tap_scancode(SCAN_F4), SendResult::AltHeld);
  EXPECT_EQ(sender.send_command_text_and_enter("a"), SendResult::AltHeld);
  EXPECT_EQ(sender.left_click(1, 2), SendResult::AltHeld);  // Alt+click moves windows
  std::stop_source stop;
  stop.request_stop();
  EXPECT_NE(sender.tap_scancode(SCAN_F4, 0ms, false, stop.get_token()), SendResult::Ok);
  EXPECT_EQ(sender.hold_scancode(SCAN_LEFT_CTRL, false, stop.get_token()), SendResult::Stopped);
  EXPECT_THAT(desk.log, IsEmpty());

  // Alt+Tab may have ended elsewhere.
  const Way elsewhere = [] { return SendResult::NotInFront; };
  desk.looks_with_alt_down = 2;
  EXPECT_EQ(sender.tap_scancode(SCAN_F4, 0ms, false, {}, elsewhere), SendResult::NotInFront);
  desk.looks_with_alt_down = 2;
  EXPECT_EQ(sender.left_click(1, 2, {}, {}, elsewhere), SendResult::NotInFront);
  EXPECT_THAT(desk.log, IsEmpty());
}

TEST_F(StrokeSenderTest, ALineIsTypedAnewWhenAModifierMayHaveSwallowedLetters) {
  ChatLineOptions line = QUICK_LINE;
  line.chat_settle = 0ms;
  desk.on_stroke = [&] {
    if (desk.log.back() == "b" && std::ranges::count(desk.log, "b") == 1) desk.looks_with_alt_down = 3;
  };
  EXPECT_NE(sender.send_command_text_and_enter("abc", line), SendResult::Ok);
  EXPECT_THAT(desk.log, ElementsAre("a", "b"));

  desk.log.clear();
  line.prepare_chat = true;
  EXPECT_EQ(sender.send_command_text_and_enter("abc", line), SendResult::Ok);
  EXPECT_THAT(desk.log, ElementsAre("+Esc", "-Esc", "+Enter", "-Enter", "a", "b", "+Esc", "-Esc", "+Enter",
                                    "-Enter", "a", "b", "c", "+Enter", "-Enter"));
}

TEST_F(StrokeSenderTest, AClickThatThePlayerMovesElsewhereIsNone) {
  const std::string move = "mouse to 30,40";
  const struct {
    std::string moves_after;
    SendResult result;
  } cases[] = {
      {move, SendResult::Ok},
      {"+mouse", SendResult::Missed},
      {"-mouse", SendResult::Missed},
  };
  for (const auto& [moves_after, result] : cases) {
    SCOPED_TRACE(moves_after);
    Desk fresh;
    bool moved = false;
    fresh.on_stroke = [&] {
      if (!moved && fresh.log.back() == moves_after) {
        fresh.pointer.y += 7;
        moved = true;
      }
    };
    StrokeSender one(std::make_unique<FakeDevice>(fresh));
    EXPECT_EQ(one.left_click(30, 40, {.move_settle = 0ms, .hold = 0ms}, {}, {}), result);
    EXPECT_THAT(fresh.log, ElementsAre(move, "+mouse", "-mouse"));
  }
}

TEST_F(StrokeSenderTest, PastesOnlyWhatTypingLeftOver) {
  desk.typeable = 2;
  EXPECT_EQ(sender.send_command_text_and_enter("/記憶😀", QUICK_LINE), SendResult::Ok);
  EXPECT_THAT(desk.log,
              ElementsAre("/", "記", "refused 25014", trouble(ChatTrouble::TypingFailed), "copy 憶😀",
                          "+Shift", "+Insert", "-Insert", "-Shift", "+Enter", "-Enter"));
}

TEST_F(StrokeSenderTest, PastesNothingIntoAGameThatHangs) {
  desk.reader_hangs = true;
  EXPECT_EQ(sender.send_command_text_and_enter("a", QUICK_LINE), SendResult::NotResponding);
  EXPECT_THAT(desk.log, IsEmpty());
}

TEST_F(StrokeSenderTest, SendsNoEnterForNothing) {
  EXPECT_NE(sender.send_command_text_and_enter("", QUICK_LINE), SendResult::Ok);
  EXPECT_THAT(desk.log, ElementsAre(trouble(ChatTrouble::TypingFailed)));
}

TEST_F(StrokeSenderTest, OpensTheChatLineFirst) {
  desk.refused = {"+Esc"};
  ChatLineOptions options = QUICK_LINE;
  options.prepare_chat = true;
  options.chat_settle = 0ms;
  EXPECT_EQ(sender.send_command_text_and_enter("a", options), SendResult::Ok);
  EXPECT_THAT(desk.log, ElementsAre("+Esc", "+Enter", "-Enter", "a", "+Enter", "-Enter"));
}

TEST_F(StrokeSenderTest, EndsAChatLineThatLostItsWindow) {
  int looks_in_front = 0;
  const Way way = [&] { return looks_in_front-- > 0 ? SendResult::Ok : SendResult::NotInFront; };
  ChatLineOptions line = QUICK_LINE;
  line.way = way;
  EXPECT_EQ(sender.send_command_text_and_enter("abc", line), SendResult::NotInFront);
  EXPECT_THAT(desk.log, testing::IsEmpty());

  looks_in_front = 2;  // one character may stray
  EXPECT_EQ(sender.send_command_text_and_enter("abc", line), SendResult::NotInFront);
  EXPECT_THAT(desk.log, ElementsAre("a", "b"));

  PasteOptions paste = QUICK_PASTE;
  paste.way = way;
  looks_in_front = 1;
  EXPECT_EQ(sender.paste_and_enter(paste), SendResult::NotInFront);
  EXPECT_THAT(desk.log, ElementsAre("a", "b", "+Shift", "+Insert", "-Insert", "-Shift"));
}

// Whatever stroke an operation has just made, a stop or a close ends it at once and leaves nothing down.
TEST_F(StrokeSenderTest, EndedAnywhereNothingStaysDown) {
  constexpr auto AGES = 1min;
  constexpr auto SHORTEST = 0ms;
  struct Operation {
    std::string name;
    std::size_t strokes;  // until it waits for ages
    std::function<SendResult(InputSender&, std::stop_token)> run;
  };
  const Operation operations[] = {
      {"tap", 1, [&](auto& s, auto stop) { return s.tap_scancode(SCAN_ESC, AGES, false, stop); }},
      {"click", 2,
       [&](auto& s, auto stop) { return s.left_click(1, 2, {.move_settle = SHORTEST, .hold = AGES}, stop); }},
      {"click in place", 1, [&](auto& s, auto stop) { return s.left_click_in_place(AGES, stop); }},
      {"paste", 8,
       [&](auto& s, auto stop) {
         return s.paste_and_enter({.chat_settle = SHORTEST, .paste_settle = AGES}, stop);
       }},
      {"chat line", 6,
       [&](auto& s, auto stop) {
         return s.send_command_text_and_enter("ab", {.chat_settle = SHORTEST, .final_settle = AGES}, stop);
       }},
  };
  for (const Operation& operation : operations) {
    for (std::size_t last = 1; last <= operation.strokes; ++last) {
      for (const bool by_close : {false, true}) {
        SCOPED_TRACE(operation.name + (by_close ? " closed" : " stopped") + " after stroke " +
                     std::to_string(last));
        Desk fresh;
        std::stop_source stop;
        std::latch reached(1);
        std::size_t strokes = 0;
        fresh.on_stroke = [&] {
          if (++strokes == last) reached.count_down();
        };
        StrokeSender one(std::make_unique<FakeDevice>(fresh));
        std::jthread end([&] {
          reached.wait();
          if (by_close)
            one.close();
          else
            stop.request_stop();
        });
        const auto start = std::chrono::steady_clock::now();
        EXPECT_EQ(operation.run(one, stop.get_token()), by_close ? SendResult::Refused : SendResult::Stopped);
        EXPECT_LT(std::chrono::steady_clock::now() - start, 20s);
        end.join();
        EXPECT_THAT(fresh.down, IsEmpty());
      }
    }
  }
}

TEST_F(StrokeSenderTest, ALineIsSentOnceItsEnterIsDownWhateverStopsIt) {
  std::stop_source stop;
  desk.on_stroke = [&] {
    if (desk.down.contains("Enter")) stop.request_stop();
  };
  EXPECT_EQ(sender.send_command_text_and_enter("a", QUICK_LINE, stop.get_token()), SendResult::Ok);
  EXPECT_THAT(desk.log, ElementsAre("a", "+Enter", "-Enter"));

  std::jthread closing;
  desk.on_stroke = [&] {
    if (desk.down.contains("Enter")) closing = std::jthread([&] { sender.close(); });
  };
  EXPECT_EQ(sender.send_command_text_and_enter("b", QUICK_LINE), SendResult::Ok);
}

TEST_F(StrokeSenderTest, ClosingLetsGoOfHeldKeysOnceAndEndsAll) {
  EXPECT_EQ(sender.hold_scancode(SCAN_LEFT_CTRL), SendResult::Ok);
  sender.close();
  sender.close();
  EXPECT_FALSE(sender.release_scancode(SCAN_LEFT_CTRL));
  EXPECT_NE(sender.tap_scancode(SCAN_ESC), SendResult::Ok);
  EXPECT_NE(sender.left_click(1, 2), SendResult::Ok);
  EXPECT_NE(sender.send_command_text_and_enter("a", QUICK_LINE), SendResult::Ok);
  EXPECT_THAT(desk.log, ElementsAre("+Ctrl", "-Ctrl", "close"));
}

TEST_F(StrokeSenderTest, LinesOfTwoThreadsTakeTurns) {
  const auto say = [&](const char* line) {
    EXPECT_EQ(sender.send_command_text_and_enter(line, QUICK_LINE), SendResult::Ok);
  };
  {
    std::jthread one([&] { say("aaaaaaaaaa"); });
    std::jthread other([&] { say("bbbbbbbbbb"); });
  }
  std::string typed;
  for (const std::string& stroke : desk.log)
    if (stroke.size() == 1) typed += stroke;
  EXPECT_THAT(typed, testing::AnyOf("aaaaaaaaaabbbbbbbbbb", "bbbbbbbbbbaaaaaaaaaa"));
}

TEST_F(StrokeSenderTest, ATurnKeepsOthersOutButNotARelease) {
  std::optional turn = sender.take_turn();
  std::thread([&] {
    std::stop_source stop;
    std::jthread impatient([&] { stop.request_stop(); });
    EXPECT_FALSE(sender.take_turn(stop.get_token()));
    EXPECT_NE(sender.tap_scancode(SCAN_ESC, 0ms, false, stop.get_token()), SendResult::Ok);
    EXPECT_TRUE(sender.release_scancode(SCAN_LEFT_CTRL));
  }).join();
  EXPECT_EQ(sender.tap_scancode(SCAN_ESC, 0ms), SendResult::Ok);
  EXPECT_THAT(desk.log, ElementsAre("-Ctrl", "+Esc", "-Esc"));
}

}  // namespace
}  // namespace corvane
