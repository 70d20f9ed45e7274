#pragma once

#include <stop_token>

#include "features/screen_reader/screen_info_card.h"
#include "screen/picture.h"
#include "settings/config_manager.h"

// The player marks on a picture of the game what is to be read. Each answers with the status to end with;
// what was marked holds from the reader's next start.
namespace corvane {

// The game's panels as one region.
Status mark_ui_region(const Picture& picture, ConfigManager& settings, ScreenInfoCard& card,
                      const std::stop_token& stop);
// The bars, the chat box and the other panels one by one, and the battle field.
Status mark_main_regions(const Picture& picture, ConfigManager& settings, RegionWindows& windows,
                         const std::stop_token& stop);
// One more region inside the UI, under a name of the player's own. Has no effect beside main regions.
Status mark_custom_region(const Picture& picture, ConfigManager& settings, RegionWindows& windows,
                          const std::stop_token& stop);

}  // namespace corvane
