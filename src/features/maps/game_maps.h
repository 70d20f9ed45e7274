#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "settings/config_manager.h"

namespace corvane {

// A picture of a place in the game that the player can download.
struct GameMap {
  std::string name;
  std::string file_id;   // on the file service; empty while the settings name none
  std::string filename;  // in the maps folder
};

// All maps in the order in which they are listed.
std::vector<GameMap> read_game_maps(const ConfigManager& settings);

// Where the file service hands out a file. It may ask to confirm the download first: it then wants its
// own word back.
std::string download_address(std::string_view service, std::string_view file_id,
                             std::string_view confirmation = {});

}  // namespace corvane
