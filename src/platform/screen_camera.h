#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "platform/window_records.h"

namespace corvane::platform {

class XConnection;

// A part of the screen as it was at one moment.
struct ScreenPicture {
  int left = 0;  // of its first pixel on the screen
  int top = 0;
  int width = 0;
  int height = 0;
  std::vector<std::uint8_t> pixels;  // blue, green, red; row by row without gaps
};

// Takes pictures of the screen. Serves one thread at a time.
class ScreenCamera {
 public:
  // Throws std::runtime_error when there is no screen whose pixels can be read.
  ScreenCamera();
  ScreenCamera(const ScreenCamera&) = delete;
  ScreenCamera& operator=(const ScreenCamera&) = delete;
  ~ScreenCamera();

  // What lies under `area` as far as that is on the screen; none when it is wholly outside. Throws
  // std::runtime_error when the screen is lost.
  std::optional<ScreenPicture> take(const WinRect& area);

 private:
  class SharedPixels;

  const std::uint8_t* grab_shared(const ScreenPicture& part);  // null when that can't be

  std::shared_ptr<XConnection> connection_;
  std::unique_ptr<SharedPixels> shared_;  // none when the screen belongs to another machine
  bool can_share_ = true;
};

}  // namespace corvane::platform
