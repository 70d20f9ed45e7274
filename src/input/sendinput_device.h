#pragma once

#include "input/desktop_mouse.h"
#include "input/stroke_device.h"
#include "log/logger.h"

namespace corvane {

// The back-end "SendInput": strokes go straight to the desktop, without a driver.
class SendInputDevice final : public StrokeDevice {
 public:
  SendInputDevice();  // throws when the desktop takes no input

  std::string_view label() const override { return "SendInput"; }
  bool press_key(Key key) override;
  bool release_key(Key key) override;
  std::vector<Mouse*> mice() override { return {&mouse_}; }
  void warn_unit_refused(char16_t unit) override;

 private:
  DesktopMouse mouse_;
};

// The log line of the back-ends that type like SendInput.
void log_unit_refused(const logging::Logger& logger, char16_t unit);

}  // namespace corvane
