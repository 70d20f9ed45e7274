#pragma once

#include <functional>
#include <string>
#include <utility>

#include "features/screen_reader/region_windows.h"
#include "features/status_card.h"
#include "screen/reader/screen_reader.h"

namespace corvane {

// What the player does with the regions that are read.
enum class RegionTool { MarkUi, MarkMainRegions, MarkCustomRegion, Preview };

// "讀取畫面資訊": what the reader reads, how it fares, and where it reads.
class ScreenInfoCard : public StatusCard, public ReaderDisplay, public RegionWindows {
 public:
  struct Actions {
    std::function<void(double interval_sec, bool calibrating)> start;  // seconds from picture to picture
    std::function<void()> stop;
    std::function<void(RegionTool)> open;
  };
  virtual void bind(Actions actions) = 0;

  void show_status(std::string status) final { show({success(std::move(status)), true}); }
};

}  // namespace corvane
