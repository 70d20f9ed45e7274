#pragma once

#include <array>
#include <string>
#include <vector>

#include "features/chat/chat_templates.h"
#include "settings/config_manager.h"
#include "settings/number_settings.h"

// What the settings file keeps of the chat features.
namespace corvane {

inline constexpr std::size_t QUICK_PHRASE_COUNT = 4;
using QuickPhrases = std::array<std::string, QUICK_PHRASE_COUNT>;

inline constexpr double DEFAULT_AUTO_TYPE_INTERVAL_SEC = 8.0;
inline constexpr RealRange AUTO_TYPE_INTERVAL_SEC{0.2, 60.0};

// The stored templates. Where none is usable, the player's last chat text becomes one, or else the
// built-in ones are taken; these are stored at once, unless the file holds something that is no list.
ChatTemplates load_chat_templates(ConfigManager& settings);

// The stored phrases. Four empty ones are replaced by the defaults, in the settings too.
QuickPhrases load_quick_phrases(ConfigManager& settings);

double load_auto_type_interval_sec(const ConfigManager& settings);

// False, as with `ConfigManager::store`: in force for this run only.
enum class TemplateChange { ActiveOnly, Rows };
[[nodiscard]] bool store_chat_templates(ConfigManager& settings, const ChatTemplates& templates,
                                        TemplateChange change);
[[nodiscard]] bool store_auto_type_start(ConfigManager& settings, const std::vector<std::string>& messages,
                                         double interval_sec);

}  // namespace corvane
