#include "game/chat_line.h"

#include "base/text_utils.h"
#include "log/logger.h"
#include "settings/lenient_values.h"
#include "settings/number_settings.h"

namespace corvane {
namespace {

ChatSendMode read_mode(const ConfigManager& config) {
  const std::string mode = to_lower(trim(read_text(config.get("input.remember_send_mode", "unicode_input"))));
  if (mode == "clipboard_paste") return ChatSendMode::ClipboardPaste;
  if (mode != "unicode_input") {
    logging::root.warning(
        "remember_send_mode={} 不支援，改用 unicode_input（OCR 點擊請使用文字搜尋點擊功能）", mode);
  }
  return ChatSendMode::UnicodeInput;
}

SendResult send_line(std::string_view text, const TargetGame& game, InputSender& sender,
                     const ChatSendSettings& settings, const Way& way, const std::stop_token& stop) {
  if (settings.mode == ChatSendMode::UnicodeInput) {
    ChatLineOptions typing = settings.typing;
    typing.way = way;
    return sender.send_command_text_and_enter(text, typing, stop);
  }
  if (!game.desktop().set_clipboard(text)) return SendResult::ClipboardRefused;
  PasteOptions pasting = settings.pasting;
  pasting.way = way;
  return sender.paste_and_enter(pasting, stop);
}

// One attempt, with nobody else's keys in between.
SendResult attempt(std::string_view text, const TargetGame& game, InputSender& sender,
                   const ChatSendSettings& settings, const std::stop_token& stop) {
  const auto turn = sender.take_turn(stop);
  if (!turn) return SendResult::Stopped;
  // Only a line that is opened anew, by its Esc and Enter, can be sent again.
  const int tries = settings.typing.prepare_chat ? 2 : 1;
  return game.send_in_front(
      [&](const Way& way) { return send_line(text, game, sender, settings, way, stop); }, stop, tries);
}

}  // namespace

ChatSendSettings read_chat_send_settings(const ConfigManager& config) {
  ChatSendSettings settings;
  settings.mode = read_mode(config);
  const std::string method =
      to_lower(trim(read_text(config.get("input.remember_paste_method", "shift_insert"))));
  settings.pasting.method = method == "shift_insert" ? PasteMethod::ShiftInsert : PasteMethod::CtrlV;
  settings.pasting.prepare_chat = read_switch(config.get("input.remember_prepare_chat", true));
  const auto read_wait = [&config](std::string_view key, std::chrono::milliseconds fallback) {
    return milliseconds_setting(config, key, fallback, {0, 60'000});
  };
  settings.pasting.chat_settle = read_wait("input.remember_chat_settle_ms", settings.pasting.chat_settle);
  settings.pasting.paste_settle = read_wait("input.remember_paste_settle_ms", settings.pasting.paste_settle);
  settings.typing = {
      .prepare_chat = settings.pasting.prepare_chat,
      .chat_settle = settings.pasting.chat_settle,
      .text_key_delay = read_wait("input.remember_text_key_delay_ms", settings.typing.text_key_delay),
      .final_settle = settings.pasting.paste_settle};
  return settings;
}

std::string chat_send_status(SendResult result, ChatSendMode mode, std::string_view backend_label) {
  switch (result) {
    case SendResult::Ok:
      return "已送出";
    case SendResult::Stopped:
      return "已中止";
    case SendResult::NoGameWindow:
      return std::string(obstacle_text(result));
    default:
      return "送出失敗：" + failure_text(result, backend_label,
                                         mode == ChatSendMode::UnicodeInput ? "送字失敗" : "送鍵失敗");
  }
}

SendResult send_chat_command(std::string_view text, const TargetGame& game, InputSender& sender,
                             const ChatSendSettings& settings, const RecoverSender& recover,
                             const std::stop_token& stop) {
  const std::string line = trim(text);
  const SendResult result = attempt(line, game, sender, settings, stop);
  if (result != SendResult::Refused || !recover || stop.stop_requested()) return result;
  const auto new_sender = recover(sender);
  return new_sender ? attempt(line, game, *new_sender, settings, stop) : result;
}

}  // namespace corvane
