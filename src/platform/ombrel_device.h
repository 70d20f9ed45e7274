#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "platform/device_calls.h"
#include "platform/key_codes.h"

namespace corvane::platform {

// The virtual keyboard and mouse of the driver "ombrel": makes the strokes that lead from what is down now
// to what a report says.
class OmbrelDevice final : public Device {
 public:
  bool send_report(std::uint32_t control_code, std::span<const std::uint8_t> input) override;

 private:
  bool show_keys(std::uint8_t modifiers, std::uint8_t usage);
  bool show_mouse(std::uint8_t buttons, std::int8_t dx, std::int8_t dy);

  std::vector<const KeyNames*> keys_down_;  // in the order of their presses
  bool left_button_down_ = false;
};

}  // namespace corvane::platform
