#include "platform/device_calls.h"

#include <system_error>

#include "platform/hid_reports.h"
#include "platform/installed_drivers.h"
#include "platform/ombrel_device.h"
#include "platform/system_calls.h"

namespace corvane::platform {

bool service_exists(std::string_view service) {
  return installed_driver(service).has_value();
}

std::optional<std::string> find_device_path(std::string_view interface_class) {
  if (interface_class != GUID_DEVINTERFACE_OMBREL) return std::nullopt;
  const auto driver = installed_driver(OMBREL_DRIVER);
  return driver ? std::optional(driver->string()) : std::nullopt;
}

std::unique_ptr<Device> open_device(const std::string& device_path) {
  if (device_path != find_device_path(GUID_DEVINTERFACE_OMBREL)) {
    throw std::system_error(std::make_error_code(std::errc::no_such_device), device_path);
  }
  if (!may_send_input())
    throw std::system_error(std::make_error_code(std::errc::permission_denied), device_path);
  return std::make_unique<OmbrelDevice>();
}

}  // namespace corvane::platform
