#pragma once

#include <chrono>
#include <functional>
#include <optional>
#include <stop_token>
#include <string>

#include "game/window_search.h"
#include "input/input_sender.h"
#include "screen/picture.h"

// Looks at the game's picture until something is there, and clicks it.
namespace corvane {

struct ScreenScan {
  std::chrono::milliseconds timeout;
  std::chrono::milliseconds interval;  // between two looks, 50 ms at least
  ClickTiming click;
};

// In pixels of the picture; the middle of something may lie between two.
struct PicturePlace {
  double x;
  double y;
};

using TakeGamePicture = std::function<Picture(const WindowRecord& game)>;
using FindPlace = std::function<std::optional<PicturePlace>(const Picture& picture)>;

struct ScanFailures {
  std::string not_found;
  std::string click_failed;
};

// Clicks once. Answers "已送出", or what went wrong. What the two functions throw reaches the caller.
std::string click_when_found(const WindowRecord& game, const ScreenScan& scan,
                             const TakeGamePicture& take_picture, const FindPlace& find, InputSender& sender,
                             const std::stop_token& stop, const ScanFailures& failures);

}  // namespace corvane
