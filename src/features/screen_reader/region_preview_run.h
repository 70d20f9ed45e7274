#pragma once

#include <stop_token>

#include "base/status.h"
#include "features/screen_reader/region_windows.h"
#include "screen/picture.h"
#include "screen/reader/reader_engines.h"
#include "settings/config_manager.h"

namespace corvane {

// Reads each region of the picture once, shows the player where they lie and which of them hold text, and
// answers with the status that tells the same.
Status show_region_preview(const Picture& picture, const ConfigManager& settings,
                           const OpenEngine& open_engine, RegionWindows& windows,
                           const std::stop_token& stop);

}  // namespace corvane
