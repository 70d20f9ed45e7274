#pragma once

#include <cstdint>
#include <memory>

#include "input/desktop_mouse.h"
#include "input/stroke_device.h"
#include "platform/device_calls.h"

namespace corvane {

struct VhfMouseOptions {
  bool enabled = true;
  bool driver_relative = false;              // the driver moves the cursor, step by step
  bool fallback_to_user_mode_mouse = false;  // the desktop's mouse clicks when the driver's refuses
};

// The back-end "VHF": the virtual keyboard and mouse of a driver, which take reports of what is down.
class VhfDevice final : public StrokeDevice, private ChordReports {
 public:
  VhfDevice(std::unique_ptr<platform::Device> device, VhfMouseOptions options);

  std::string_view label() const override { return "VHF"; }
  bool press_key(Key key) override;
  bool release_key(Key key) override;
  std::vector<Mouse*> mice() override { return mice_; }
  ChordReports* chords() override { return this; }
  void warn(ChatTrouble trouble) override;
  void warn_unit_refused(char16_t unit) override;
  void close() override { device_.reset(); }

 private:
  class DriverMouse final : public Mouse {
   public:
    DriverMouse(VhfDevice& device, bool relative) : device_(device), relative_(relative) {}
    bool move_to(int x, int y, const Pause& pause) override;
    bool press_left() override;
    bool release_left() override;

   private:
    bool report_buttons(std::uint8_t buttons);

    VhfDevice& device_;
    const bool relative_;
    std::uint8_t held_buttons_ = 0;  // a report that leaves one out releases it
  };

  bool press(Key modifier, Key key) override;
  bool release() override;
  bool send_hid_key(std::uint8_t modifiers, std::uint8_t usage, bool down);
  bool send_mouse_report(std::uint8_t buttons, int dx, int dy);

  std::unique_ptr<platform::Device> device_;  // none once closed
  std::uint8_t held_modifiers_ = 0;
  DriverMouse driver_mouse_;
  DesktopMouse desktop_mouse_;
  std::vector<Mouse*> mice_;
};

// Throws when the device is missing or can't be opened.
std::unique_ptr<VhfDevice> open_vhf_device(VhfMouseOptions options);

}  // namespace corvane
