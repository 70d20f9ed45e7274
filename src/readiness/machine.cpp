#include "readiness/machine.h"

#include "base/build_target_arch.h"
#include "base/paths.h"
#include "input/interception_library.h"
#include "log/logger.h"
#include "platform/device_calls.h"
#include "platform/system_calls.h"
#include "readiness/driver_installation.h"
#include "readiness/interception_probing.h"
#include "readiness/requirements.h"

namespace corvane {
namespace {

// Older installations of the driver run as two services, one for each kind of device.
bool is_interception_installed() {
  return platform::service_exists("interception") ||
         (platform::service_exists("keyboard") && platform::service_exists("mouse"));
}

bool can_create_interception_context(const std::filesystem::path& dll_path) {
  try {
    const InterceptionLibrary library = load_interception_library(dll_path);
    const InterceptionLibrary::Context context = library.create_context();
    if (context) library.destroy_context(context);
    return context != nullptr;
  } catch (...) {
    logging::root.exception("載入 Interception DLL 失敗（context probe）: {}", dll_path.string());
    return false;
  }
}

MachineProbes probes_of_this_machine(const ConfigManager& settings, const std::filesystem::path& base_path) {
  return {
      .platform_name = std::string(platform::platform_name()),
      .build_target_arch = [base_path] { return resolve_build_target_arch(base_path); },
      .machine_arch = detect_architecture,
      .driver_library = [&settings, base_path] { return pick_interception_dll_path(settings, base_path); },
      .file_exists = is_file,
      .interception_installed = is_interception_installed,
      .interception_device_ids = probe_interception_device_ids,
      .interception_context = can_create_interception_context,
      .interception_send = can_send_interception_input,
      .sendinput_available = platform::may_send_input,  // both come down to the desktop's XTEST
      .vhf_available = is_vhf_device_available,
      .has_input_rights = platform::may_send_input,
  };
}

}  // namespace

Machine this_machine(ConfigManager& settings, const std::filesystem::path& base_path) {
  return {
      .detect =
          [&settings, probes = probes_of_this_machine(settings, base_path)] {
            return detect_requirements(read_injection_settings(settings), probes);
          },
      .create_sender = [&settings, base_path](InputBackend backend) -> BringUpResult {
        switch (backend) {
          case InputBackend::SendInput:
            return init_sendinput_sender();
          case InputBackend::Vhf:
            return init_vhf_sender(settings);
          case InputBackend::Interception:
            break;
        }
        return init_driver_sender_with_fallback(settings, base_path);
      },
      .run_installer = run_installer,
  };
}

}  // namespace corvane
