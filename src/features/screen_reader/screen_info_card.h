#pragma once

#include <functional>
#include <optional>
#include <string>
#include <utility>

#include "features/status_card.h"
#include "screen/screen_reader.h"

namespace corvane {

// "讀取畫面資訊": what the reader reads, and how it fares.
class ScreenInfoCard : public StatusCard, public ReaderDisplay {
 public:
  struct Actions {
    // The seconds from one picture to the next; none when what the player entered is no number.
    std::function<void(std::optional<double> interval_sec, bool calibrating)> start;
    std::function<void()> stop;
  };
  virtual void bind(Actions actions) = 0;

  void show_status(std::string status) final { show({std::move(status), true}); }
};

}  // namespace corvane
