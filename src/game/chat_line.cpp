#include "game/chat_line.h"

#include <fmt/format.h>

#include "base/text_utils.h"
#include "input/backend_names.h"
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

ChatSendResult send_line(std::string_view text, const GameDesktop& desktop, InputSender& sender,
                         const ChatSendSettings& settings, const StillInFront& still_in_front,
                         const std::stop_token& stop) {
  if (settings.mode == ChatSendMode::UnicodeInput) {
    ChatLineOptions typing = settings.typing;
    typing.still_in_front = still_in_front;
    return sender.send_command_text_and_enter(text, typing, stop) ? ChatSendResult::Sent
                                                                  : ChatSendResult::TypingFailed;
  }
  if (!desktop.set_clipboard(text)) return ChatSendResult::ClipboardRefused;
  PasteOptions pasting = settings.pasting;
  pasting.still_in_front = still_in_front;
  return sender.paste_and_enter(pasting, stop) ? ChatSendResult::Sent : ChatSendResult::PastingFailed;
}

// One attempt, with nobody else's keys in between.
ChatSendResult attempt(std::string_view text, const GameDesktop& desktop, WindowHandle game,
                       InputSender& sender, const ChatSendSettings& settings, const std::stop_token& stop) {
  const auto turn = sender.take_turn(stop);
  if (!turn) return ChatSendResult::Stopped;
  // The second click of a double click on the panel takes the front from the game: a line that is opened
  // anew, by its Esc and Enter, can be sent again.
  for (int tries = settings.typing.prepare_chat ? 2 : 1; tries > 0; --tries) {
    if (!desktop.bring_to_front(game, stop)) break;
    bool in_front = true;
    const auto still_in_front = [&] { return in_front = desktop.is_in_front(game); };
    const ChatSendResult result = send_line(text, desktop, sender, settings, still_in_front, stop);
    if (in_front) return result;
  }
  return ChatSendResult::GameNotInFront;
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

std::string chat_send_status(ChatSendResult result, std::string_view backend_label) {
  switch (result) {
    case ChatSendResult::Sent:
      return "已送出";
    case ChatSendResult::EmptyText:
      return "請先輸入地點名稱";
    case ChatSendResult::NoGameWindow:
      return "找不到遊戲視窗";
    case ChatSendResult::GameNotInFront:
      return "送出失敗：前景鎖定失敗";
    case ChatSendResult::ClipboardRefused:
      return "送出失敗：寫入剪貼簿失敗";
    case ChatSendResult::TypingFailed:
      return fmt::format("送出失敗：{} 送字失敗", to_product_backend_label(backend_label));
    case ChatSendResult::PastingFailed:
      return fmt::format("送出失敗：{} 送鍵失敗", to_product_backend_label(backend_label));
    case ChatSendResult::Stopped:
      return "已中止";
  }
  return {};
}

ChatSendResult send_chat_command(std::string_view text, const GameDesktop& desktop, InputSender& sender,
                                 const ChatSendSettings& settings, const RecoverSender& recover,
                                 const std::stop_token& stop) {
  const std::string line = trim(text);
  if (line.empty()) return ChatSendResult::EmptyText;
  const auto game = desktop.find_game_window();
  if (!game) return ChatSendResult::NoGameWindow;

  ChatSendResult result = attempt(line, desktop, game->handle, sender, settings, stop);
  const bool sender_failed =
      result == ChatSendResult::TypingFailed || result == ChatSendResult::PastingFailed;
  if (sender_failed && recover && !stop.stop_requested()) {
    if (const auto new_sender = recover(sender)) {
      result = attempt(line, desktop, game->handle, *new_sender, settings, stop);
    }
  }
  return result != ChatSendResult::Sent && stop.stop_requested() ? ChatSendResult::Stopped : result;
}

}  // namespace corvane
