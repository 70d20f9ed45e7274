#pragma once

#include <QGroupBox>
#include <memory>
#include <optional>

#include "gui/maps/map_download.h"
#include "gui/widgets.h"

namespace corvane {

// One map with its state and its buttons.
class MapRow : public QGroupBox {
 public:
  MapRow(MapService service, GameMap map, std::filesystem::path file);

 private:
  enum class State { Absent, Present, Downloading };

  State state() const;
  // Shows the state; `status` says more than the state's own.
  void refresh(const std::optional<Status>& status = {});

  void download();
  void open();
  void remove();

  const MapService service_;
  const GameMap map_;
  const std::filesystem::path file_;
  std::unique_ptr<MapDownload> download_;

  StatusLine* status_;
  QPushButton* download_button_;
  QPushButton* open_button_;
  QPushButton* delete_button_;
};

}  // namespace corvane
