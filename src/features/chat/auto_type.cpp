#include "features/chat/auto_type.h"

#include <tuple>

#include "base/timed_wait.h"
#include "features/say_in_chat.h"
#include "input/backend_names.h"

namespace corvane {

using namespace std::chrono_literals;

AutoType::AutoType(const FeatureServices& services, AutoTypeCard& card)
    : services_(services),
      card_(card),
      templates_(load_chat_templates(services.settings)),
      run_(services,
           {.feature = Feature::AutoType,
            .thread_name = "remember-location-auto-type",
            .failure = danger("自動說話執行失敗"),
            .ends_by_escape = false},
           card) {
  card.bind(
      {.start = [this](const std::string& text, double interval_sec) { start(text, interval_sec); },
       .stop = [this] { run_.stop(); },
       .apply_template =
           [this](const std::string& name) { keep(templates_.activate(name), TemplateChange::ActiveOnly); },
       .add_template =
           [this](const ChatTemplate& added) { keep(templates_.add(added), TemplateChange::Rows); },
       .update_template =
           [this](const std::string& name, const ChatTemplate& changed) {
             keep(templates_.change(name, changed), TemplateChange::Rows);
           },
       .delete_template =
           [this](const std::string& name) { keep(templates_.remove(name), TemplateChange::Rows); }});
  card.show_templates(templates_);
  card.show_interval(load_auto_type_interval_sec(services.settings));
}

void AutoType::start(const std::string& text, double interval_sec) {
  const double interval = hold_within(interval_sec, AUTO_TYPE_INTERVAL_SEC);
  AutoTypePlan plan{chat_messages(text), AutoTypePacing::Seconds(interval)};
  if (plan.messages.empty()) return run_.refuse(info("請先輸入文字"));
  if (!run_.may_start()) return;
  card_.show_interval(interval);
  // The run needs no file; a write that fails is in the log.
  std::ignore = store_auto_type_start(services_.settings, plan.messages, interval);

  run_.start(auto_type_status(plan), [this, plan](const RunStop& stop, const auto&) {
    std::optional<TargetGame> game;  // another one when this is closed
    repeat_messages(plan, AutoTypePacing(),
                    {.say = [&](const std::string& message) { return say(message, game, stop); },
                     .show_status =
                         [&](Status status) {
                           if (!stop.requested()) card_.show({std::move(status), true});
                         },
                     .wait = [&](AutoTypePacing::Seconds time) { return wait_for(stop.token(), time); }});
    return muted("已停止");
  });
}

std::string AutoType::say(const std::string& message, std::optional<TargetGame>& game, const RunStop& stop) {
  // Another feature's failed send may have left none.
  if (!services_.readiness.ensure_ready()) {
    return to_product_status(services_.readiness.status().text);
  }
  const auto sender = services_.readiness.sender();
  if (!sender) return missing_sender_status(services_.readiness);
  if (!game || !game->is_open()) game = TargetGame::find(services_.game);
  if (!game) return std::string(obstacle_text(SendResult::NoGameWindow));
  // A stop may end the wait for a game that hangs, or for the other features, but not the line.
  SendResult result = game->wait_for_answer(stop.token());
  if (result != SendResult::Ok) return chat_send_status(result, services_.chat.mode, {});
  do {
    const auto turn = sender->take_turn(stop.token());
    if (!turn) return stop.status();
    // The player's Esc closes the chat line, and the rest would go into the game itself.
    const RunStop line_closed({}, escape_watch(services_.readiness));
    result = say_in_chat(message, *game, services_, *sender, "auto_type_send", line_closed.token());
  } while (result == SendResult::Stopped && wait_for(stop.token(), 500ms));
  return result == SendResult::Ok ? ""
                                  : chat_send_status(result, services_.chat.mode, sender->backend_label());
}

void AutoType::keep(TemplateEdit edit, TemplateChange change) {
  if (edit.done) {
    if (!store_chat_templates(services_.settings, templates_, change)) edit.text += "（僅本次有效）";
    card_.show_templates(templates_);
  }
  card_.show({{std::move(edit.text), edit.done ? TextColor::Info : TextColor::Danger}, run_.running()});
}

}  // namespace corvane
