#pragma once

#include <array>
#include <string>
#include <vector>

#include "settings/config_manager.h"

namespace corvane {

// A named text for the game's chat; each of its lines is one message.
struct ChatTemplate {
  std::string name;
  std::string text;
  bool operator==(const ChatTemplate&) const = default;
};

struct ChatTemplates {
  std::vector<ChatTemplate> rows;  // never empty
  std::string active_name;         // always one of them

  const std::string& active_text() const;
};

inline constexpr std::size_t QUICK_PHRASE_COUNT = 4;
using QuickPhrases = std::array<std::string, QUICK_PHRASE_COUNT>;

// The stored templates. Where none is usable, the player's last chat text becomes one, or else the
// built-in ones are taken; these are stored at once.
ChatTemplates load_chat_templates(ConfigManager& settings);

// The stored phrases. Four empty ones are replaced by the defaults, in the settings too.
QuickPhrases load_quick_phrases(ConfigManager& settings);

}  // namespace corvane
