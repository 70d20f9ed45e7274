#pragma once

#include <QFile>
#include <QNetworkAccessManager>
#include <QNetworkReply>
#include <chrono>
#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "features/maps/game_maps.h"

namespace corvane {

// Where the maps come from, and how long it may stay silent.
struct MapService {
  std::string address = "https://drive.google.com/uc";
  std::chrono::milliseconds patience = std::chrono::seconds(30);
  std::chrono::milliseconds patience_once_confirmed = std::chrono::seconds(60);
};

// One map on its way into its file. The file is replaced only by a complete map; until then the download
// lies beside it. Destroying this ends the download: nothing of it stays, and nothing calls back. Lives on
// the window's thread.
class MapDownload : public QObject {
 public:
  struct Listener {
    std::function<void(qint64 received, qint64 total)> progress;  // only while the total is known
    // Once, at the end: why there is no new map, as the player reads it, or nothing. May destroy the
    // download.
    std::function<void(std::optional<std::string> failure)> done;
  };

  MapDownload(MapService service, GameMap map, std::filesystem::path file, Listener listener);
  ~MapDownload() override;

 private:
  struct EndReply {
    void operator()(QNetworkReply* reply) const;
  };

  void request(const std::string& address, std::chrono::milliseconds patience);
  // These tell whether the answer is still to be followed.
  bool accept_answer();
  bool receive();
  void finish();
  bool end(std::optional<std::string> failure);
  bool fail(const std::string& reason);

  QNetworkAccessManager network_;
  const MapService service_;
  const GameMap map_;
  const std::filesystem::path file_;
  Listener listener_;
  QFile partial_file_;
  std::unique_ptr<QNetworkReply, EndReply> reply_;
  bool confirmed_ = false;
  qint64 received_ = 0;
  qint64 total_ = 0;
};

}  // namespace corvane
