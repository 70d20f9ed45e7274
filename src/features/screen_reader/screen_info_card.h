#pragma once

#include <functional>
#include <optional>

#include "screen/screen_reader.h"

namespace corvane {

struct ScreenInfoActions {
  // The seconds from one picture to the next; none when what the player entered is no number.
  std::function<void(std::optional<double> interval_sec, bool calibrating)> start;
  std::function<void()> stop;
};

// "讀取畫面資訊": what the reader reads, and how it fares.
class ScreenInfoCard : public ReaderDisplay {
 public:
  // From the start until the reader has ended; only then may it start again.
  virtual void set_screen_info_running(bool running) = 0;
};

}  // namespace corvane
