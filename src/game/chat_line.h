#pragma once

#include <functional>
#include <memory>
#include <stop_token>
#include <string>
#include <string_view>

#include "game/target_game.h"
#include "input/input_sender.h"
#include "settings/config_manager.h"

// One line of the game's chat, for every feature that speaks in it.
namespace corvane {

enum class ChatSendMode { UnicodeInput, ClipboardPaste };

struct ChatSendSettings {
  ChatSendMode mode = ChatSendMode::UnicodeInput;
  ChatLineOptions typing;
  PasteOptions pasting;
};

ChatSendSettings read_chat_send_settings(const ConfigManager& config);

// For the player. `backend_label` is the sender's own.
std::string chat_send_status(SendResult result, ChatSendMode mode, std::string_view backend_label);

// The sender to use in place of one that failed, or none. Called at most once for a line.
using RecoverSender = std::function<std::shared_ptr<InputSender>(const InputSender& failed)>;

// Brings the game to the front, opens its chat, enters the text and sends it. With a pasted line, the text
// stays on the clipboard.
SendResult send_chat_command(std::string_view text, const TargetGame& game, InputSender& sender,
                             const ChatSendSettings& settings, const RecoverSender& recover = {},
                             const std::stop_token& stop = {});

}  // namespace corvane
