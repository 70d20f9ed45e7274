#include "features/chat/leave_party.h"

#include <random>
#include <tuple>

#include "base/timed_wait.h"
#include "game/fixed_point_click.h"
#include "input/scan_codes.h"
#include "log/logger.h"

namespace corvane {
namespace {

using std::chrono::milliseconds;

// Where the game shows the buttons, in a client area of this size.
constexpr FixedPoint PARTY_SETTINGS{.x = 65, .y = 185, .relative_to_window = true};
constexpr FixedPoint LEAVE{.x = 63, .y = 186, .relative_to_window = true};
constexpr int BASE_WIDTH = 2048;
constexpr int BASE_HEIGHT = 1536;

// Lets go of Ctrl on every way out, also when the press was refused: part of it may have arrived.
class HeldControl {
 public:
  HeldControl(InputSender& sender, const std::stop_token& stop)
      : sender_(sender), pressed_(sender.hold_scancode(SCAN_LEFT_CTRL, false, stop)) {}
  ~HeldControl() {
    try {
      sender_.release_scancode(SCAN_LEFT_CTRL);
    } catch (...) {
      logging::root.exception("放開 Ctrl 失敗");
    }
  }
  HeldControl(const HeldControl&) = delete;
  HeldControl& operator=(const HeldControl&) = delete;

  SendResult pressed() const { return pressed_; }

 private:
  InputSender& sender_;
  const SendResult pressed_;
};

class LeavePartySteps {
 public:
  LeavePartySteps(InputSender& sender, const TargetGame& game, const std::stop_token& stop)
      : sender_(sender), game_(game), points_(game, BASE_WIDTH, BASE_HEIGHT), stop_(stop) {}

  // What went wrong, or nothing.
  std::string carry_out() {
    if (const auto ready = game_.come_to_front(stop_); ready != SendResult::Ok) return trouble(ready, "");
    // Before the party window is open, since it would stay open.
    if (!points_.is_open(PARTY_SETTINGS) || !points_.is_open(LEAVE)) return trouble(SendResult::Covered, "");
    if (std::string failure = open_party_window(); !failure.empty()) return failure;
    pause(250, 450);
    if (std::string failure = trouble(click(PARTY_SETTINGS), "點擊隊伍設定失敗"); !failure.empty())
      return failure;
    pause(250, 450);
    if (std::string failure = trouble(click(LEAVE), "點擊離開隊伍失敗"); !failure.empty()) return failure;
    pause(150, 300);
    // The character has left, whether or not the window closes.
    sender_.tap_scancode(SCAN_ESC, between(15, 30), false, stop_, key_way());
    return {};
  }

 private:
  std::string open_party_window() {
    const HeldControl control(sender_, stop_);
    if (control.pressed() != SendResult::Ok) return trouble(control.pressed(), "Ctrl 按下失敗");
    pause(10, 25);
    return trouble(sender_.tap_scancode(SCAN_C, between(20, 40), false, stop_, key_way()), "C 鍵送出失敗");
  }

  SendResult click(const FixedPoint& point) {
    const ClickTiming timing{.move_settle = between(25, 50), .hold = between(60, 100)};
    return points_.click(point, sender_, timing, stop_);
  }

  // Nothing when it went well. `refused` says what the input mode couldn't do.
  std::string trouble(SendResult result, std::string_view refused) const {
    if (result == SendResult::Ok) return {};
    return failure_text(game_.explain(result), sender_.backend_label(), refused);
  }

  // A stop makes the next step fail.
  void pause(int shortest, int longest) { std::ignore = wait_for(stop_, between(shortest, longest)); }

  milliseconds between(int shortest, int longest) {
    return milliseconds(std::uniform_int_distribution(shortest, longest)(random_));
  }
  Way key_way() const {
    return [this] { return game_.key_way(); };
  }

  InputSender& sender_;
  const TargetGame game_;
  const GamePoints points_;
  const std::stop_token stop_;
  std::mt19937 random_{std::random_device{}()};
};

}  // namespace

Status leave_party(InputSender& sender, const GameDesktop& desktop, const RunStop& stop) {
  // A chat line in between would swallow the keys.
  const auto turn = sender.take_turn(stop.token());
  if (!turn) return warning(stop.status());
  const auto game = TargetGame::find(desktop);
  if (!game) return danger("退隊失敗：找不到遊戲視窗");
  const std::string trouble = LeavePartySteps(sender, *game, stop.token()).carry_out();
  if (!trouble.empty()) return stop.requested() ? warning(stop.status()) : danger("退隊失敗：" + trouble);
  logging::root.info("一鍵退隊完成");
  return info("退隊完成");
}

LeaveParty::LeaveParty(const FeatureServices& services, LeavePartyCard& card)
    : readiness_(services.readiness),
      game_(services.game),
      run_(services,
           {.feature = Feature::LeaveParty,
            .thread_name = "remember-location-leave-party",
            .failure = danger("退隊失敗：發生例外")},
           card) {
  card.bind({.leave = [this] { start(); }});
}

void LeaveParty::start() {
  // Only what is there already: a look at the machine takes longer than leaving by hand.
  if (!readiness_.status().ready || !readiness_.sender())
    return run_.refuse(danger(missing_sender_status(readiness_)));
  run_.start(warning("退隊執行中，請稍候"),
             [this](const RunStop& stop, const std::shared_ptr<InputSender>& sender) {
               return leave_party(*sender, game_, stop);
             });
}

}  // namespace corvane
