#pragma once

#include <QGroupBox>
#include <filesystem>
#include <vector>

#include "features/maps/game_maps.h"
#include "gui/maps/map_download.h"

namespace corvane {

struct MapOptions {
  std::vector<GameMap> maps;
  std::filesystem::path folder;
  MapService service = {};
};

// "地圖支援": a row for each map, to download, open and delete it.
class MapCard : public QGroupBox {
 public:
  explicit MapCard(const MapOptions& options);
};

}  // namespace corvane
