#include "readiness/interception_probing.h"

#include <vector>

#include "base/paths.h"
#include "input/interception_device.h"
#include "input/interception_library.h"
#include "input/scan_codes.h"
#include "log/logger.h"

namespace corvane {
namespace {

constexpr int MAX_DEVICE_ID = 30;

std::vector<int> devices_of(const InterceptionLibrary& library, std::int32_t (*is_kind)(std::int32_t)) {
  std::vector<int> ids;
  for (int id = 1; id <= MAX_DEVICE_ID; ++id) {
    if (!library.is_invalid(id) && is_kind(id)) ids.push_back(id);
  }
  return ids;
}

// False also for a pair that the driver refuses to open: the next one may do.
bool is_pair_operational(const std::filesystem::path& dll_path, int keyboard, int mouse) {
  try {
    InterceptionDevice device(dll_path, keyboard, mouse);
    return is_interception_device_operational(device);
  } catch (const std::exception&) {
    return false;
  }
}

std::optional<int> first(const std::vector<int>& ids) {
  return ids.empty() ? std::nullopt : std::optional(ids.front());
}

}  // namespace

InterceptionDeviceIds probe_interception_device_ids(const std::filesystem::path& dll_path) {
  if (!is_file(dll_path)) return {};
  try {
    const auto library = load_interception_library(dll_path);
    return {first(devices_of(library, library.is_keyboard)), first(devices_of(library, library.is_mouse))};
  } catch (const std::exception&) {
    logging::root.exception("載入 Interception DLL 失敗: {}", dll_path.string());
    return {};
  }
}

bool is_interception_device_operational(InterceptionDevice& device) {
  const bool key_accepted = device.release_key({SCAN_ENTER});
  const auto mice = device.mice();
  const bool button_accepted = !mice.empty() && mice.front()->release_left();
  return key_accepted && button_accepted;
}

InterceptionDeviceIds probe_interception_sendable_device_ids(const std::filesystem::path& dll_path) {
  if (!is_file(dll_path)) return {};
  // Nothing is logged here: the attempt with the configured devices has already told why the driver fails.
  try {
    const auto library = load_interception_library(dll_path);
    const auto mice = devices_of(library, library.is_mouse);
    for (const int keyboard : devices_of(library, library.is_keyboard)) {
      for (const int mouse : mice) {
        if (is_pair_operational(dll_path, keyboard, mouse)) return {keyboard, mouse};
      }
    }
  } catch (const std::exception&) {
  }
  return {};
}

bool can_send_interception_input(const std::filesystem::path& dll_path, int keyboard_id, int mouse_id) {
  if (!is_file(dll_path)) return false;
  try {
    InterceptionDevice device(dll_path, keyboard_id, mouse_id);
    return is_interception_device_operational(device);
  } catch (const std::exception&) {
    logging::root.exception("Interception send probe 失敗 keyboard_id={} mouse_id={}", keyboard_id, mouse_id);
    return false;
  }
}

}  // namespace corvane
