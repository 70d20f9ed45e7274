#pragma once

#include <stop_token>
#include <string>

#include "features/screen_reader/screen_info_card.h"
#include "screen/reader/screen_reader.h"
#include "settings/config_manager.h"

// Each tool takes a picture of the game and lets the player work on it.
namespace corvane {

std::string refusal_while_reading(RegionTool tool);
std::string status_while_open(RegionTool tool);

// On a worker's thread. Answers with the status to end with, and throws nothing.
Status use_region_tool(RegionTool tool, ConfigManager& settings, const ReaderTools& tools,
                       ScreenInfoCard& card, const std::stop_token& stop);

}  // namespace corvane
