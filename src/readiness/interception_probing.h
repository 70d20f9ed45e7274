#pragma once

#include <filesystem>
#include <optional>

// Which devices of the Interception driver take strokes.
namespace corvane {

class InterceptionDevice;

struct InterceptionDeviceIds {
  std::optional<int> keyboard;
  std::optional<int> mouse;
};

// The first keyboard and the first mouse that the library names; sends nothing.
InterceptionDeviceIds probe_interception_device_ids(const std::filesystem::path& dll_path);

// The first pair that takes strokes; both or neither. Like the test of one pair below it sends a release
// of Enter and of the left button, never a press.
InterceptionDeviceIds probe_interception_sendable_device_ids(const std::filesystem::path& dll_path);
bool can_send_interception_input(const std::filesystem::path& dll_path, int keyboard_id, int mouse_id);
bool is_interception_device_operational(InterceptionDevice& device);

}  // namespace corvane
