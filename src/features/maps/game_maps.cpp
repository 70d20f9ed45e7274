#include "features/maps/game_maps.h"

#include <fmt/format.h>

#include "settings/lenient_values.h"

namespace corvane {
namespace {

struct KnownMap {
  std::string_view name;
  std::string_view file_id_key;
  std::string_view filename;
};

constexpr KnownMap KNOWN_MAPS[] = {
    {"說話之島地監 B1", "maps.talking_island_dungeon_b1_gdrive_id", "talking_island_dungeon_b1.png"},
    {"說話之島地監 B2", "maps.talking_island_dungeon_b2_gdrive_id", "talking_island_dungeon_b2.png"},
};

}  // namespace

std::vector<GameMap> read_game_maps(const ConfigManager& settings) {
  std::vector<GameMap> maps;
  for (const KnownMap& map : KNOWN_MAPS) {
    maps.push_back({std::string(map.name), read_entry(settings.get(map.file_id_key, ConfigValue())),
                    std::string(map.filename)});
  }
  return maps;
}

std::string download_address(std::string_view service, std::string_view file_id,
                             std::string_view confirmation) {
  std::string address = fmt::format("{}?id={}&export=download", service, file_id);
  if (!confirmation.empty()) address += fmt::format("&confirm={}", confirmation);
  return address;
}

}  // namespace corvane
