#include "gui/maps/map_card.h"

#include "gui/maps/map_row.h"
#include "gui/widgets.h"

namespace corvane {

MapCard::MapCard(const MapOptions& options) : QGroupBox(to_qt("地圖支援")) {
  auto* rows = new QVBoxLayout(this);
  for (const GameMap& map : options.maps) {
    rows->addWidget(new MapRow(options.service, map, options.folder / map.filename));
  }
}

}  // namespace corvane
