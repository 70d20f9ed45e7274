#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>

// The input drivers of this desktop: which are installed, and the device that one of them brings.
namespace corvane::platform {

// Whether a driver is installed under this service name.
bool service_exists(std::string_view service);

// The path of the first device of a class, "{XXXXXXXX-XXXX-XXXX-XXXX-XXXXXXXXXXXX}"; none when there is none.
std::optional<std::string> find_device_path(std::string_view interface_class);

// An open device; its destruction closes it.
class Device {
 public:
  virtual ~Device() = default;
  // Hands over one report, one at a time. After a refused one nothing is down that only it asked for.
  virtual bool send_report(std::uint32_t control_code, std::span<const std::uint8_t> input) = 0;
};

// Throws std::system_error when the device can't be opened.
std::unique_ptr<Device> open_device(const std::string& device_path);

}  // namespace corvane::platform
