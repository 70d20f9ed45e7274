#include "features/clicks/hold_f4.h"

#include <random>

#include "base/timed_wait.h"
#include "features/clicks/pause_rules.h"
#include "game/followed_game.h"
#include "input/scan_codes.h"
#include "log/logger.h"

namespace corvane {

using namespace std::chrono_literals;

namespace {

constexpr const char* STOPPED = "按住 F4：已停止";

}  // namespace

HoldF4::HoldF4(const FeatureServices& services, HoldF4Card& card)
    : readiness_(services.readiness),
      game_(services.game),
      switch_(
          services,
          {.feature = Feature::HoldF4, .thread_name = "remember-location-hold-f4", .failure = info(STOPPED)},
          card) {
  card.bind({.start = [this] { switch_.turn_on([this] { start(); }); },
             .stop = [this] { switch_.turn_off(info("按住 F4：已放開"), info("按住 F4：已放開")); }});
}

void HoldF4::start() {
  FeatureRun& run = switch_.run();
  if (!run.may_start()) return;
  const auto game = TargetGame::find(game_);
  if (!game) return run.refuse(danger("啟動失敗：找不到遊戲視窗"));
  run.start(info("按住 F4 中（撿物品）"), [this, game = *game](const RunStop& stop, const auto&) {
    logging::root.info("按住 F4 啟動（repeat 模式，僅前景）");
    tap_until(stop, game);
    return info(STOPPED);
  });
}

void HoldF4::tap_until(const RunStop& stop, const TargetGame& game) {
  FollowedGame followed(game);
  std::mt19937 random(std::random_device{}());
  std::uniform_int_distribution hold_ms(80, 140);
  std::uniform_int_distribution gap_ms(10, 50);
  ModifierPause modifier_pause;
  std::chrono::milliseconds wait{};
  do {
    const bool modifier = modifier_pause.lasts(game_.holds_modifier(), std::chrono::steady_clock::now());
    const auto awake = followed.awake();
    if (modifier || (awake && awake->player_drags())) {
      wait = 120ms;
    } else if (!awake || !game_.is_in_front(awake->window())) {
      wait = 200ms;
    } else if (tap(stop, *awake, 1ms * hold_ms(random))) {
      wait = 1ms * gap_ms(random);
    } else {
      return;
    }
  } while (wait_for(stop.token(), wait));
}

bool HoldF4::tap(const RunStop& stop, const TargetGame& game, std::chrono::milliseconds hold) {
  // Another feature may be renewing the sender, or have renewed it.
  const auto sender = readiness_.ensure_ready() ? readiness_.sender() : nullptr;
  if (!sender) {
    logging::root.error("hold F4 tap 失敗: {}", missing_sender_status(readiness_));
    return false;
  }
  // The player may have gone elsewhere, or begun a shortcut, while another feature had the turn.
  const Way way = [&] {
    return game.key_way() == SendResult::Ok && !game_.holds_modifier() ? SendResult::Ok
                                                                       : SendResult::NotInFront;
  };
  if (sender->tap_scancode(SCAN_F4, hold, false, stop.token(), way) != SendResult::Refused) return true;

  // It may be the release that was refused.
  const bool released = sender->release_scancode(SCAN_F4);
  if (stop.requested() || readiness_.sender() != sender) return true;
  logging::root.error("hold F4 tap 失敗");
  if (released) {
    logging::root.info("按住 F4 已放開");
  } else {
    logging::root.error("release F4 失敗");
  }
  return false;
}

}  // namespace corvane
