#include "readiness/requirements.h"

#include <string_view>

#include "base/text_utils.h"
#include "settings/lenient_values.h"

namespace corvane {
namespace {

std::optional<int> device_id(const ConfigManager& settings, std::string_view key) {
  const auto id = read_int(settings.get(key, {}));
  return id && *id >= 1 ? id : std::nullopt;
}

// The build's own target counts before the machine, which may run it in emulation.
ArchDetail architecture(const MachineProbes& probes, bool platform_ok) {
  if (auto target = probes.build_target_arch()) return {std::move(*target), "build_target", {}};
  if (platform_ok) return probes.machine_arch();
  return {"unknown", "non_win32", {}};
}

bool runs_interception(std::string_view architecture) {
  return architecture == "x64" || architecture == "x86";
}

void probe_interception(MachineReport& found, const InjectionSettings& wanted, const MachineProbes& probes) {
  const auto& library = found.driver_dll_path;
  found.driver_dll_ok = !library.empty() && probes.file_exists(library);
  found.interception_service_ok = probes.interception_installed();
  if (!found.driver_dll_ok) return;

  const InterceptionDeviceIds ids = probes.interception_device_ids(library);
  found.detected_keyboard_id = ids.keyboard;
  found.detected_mouse_id = ids.mouse;
  found.interception_device_ok = ids.keyboard && ids.mouse;
  if (!found.interception_ok()) return;

  found.interception_context_ok = probes.interception_context(library);
  if (!found.interception_context_ok) return;
  found.interception_send_ok = probes.interception_send(library, wanted.keyboard_id.value_or(*ids.keyboard),
                                                        wanted.mouse_id.value_or(*ids.mouse));
}

bool back_end_works(const MachineReport& found) {
  if (!found.effective_backend) return false;
  switch (*found.effective_backend) {
    case InputBackend::Interception:
      return found.interception_ok() && found.interception_context_ok && found.interception_send_ok;
    case InputBackend::SendInput:
      return found.sendinput_ok;
    case InputBackend::Vhf:
      return found.vhf_ok;
  }
  return false;
}

}  // namespace

InjectionSettings read_injection_settings(const ConfigManager& settings) {
  return {to_lower(trim(read_text(settings.get("input.injection_mode", "driver")))),
          device_id(settings, "input.driver_keyboard_id"), device_id(settings, "input.driver_mouse_id")};
}

MachineReport detect_requirements(const InjectionSettings& wanted, const MachineProbes& probes) {
  MachineReport found;
  found.platform_name = probes.platform_name;
  found.platform_ok = probes.platform_name == "win32";
  found.injection_mode = wanted.mode;
  found.mode_ok = wanted.mode == "vhf" || wanted.mode == "sendinput" || wanted.mode == "driver";

  ArchDetail answer = architecture(probes, found.platform_ok);
  found.architecture = std::move(answer.architecture);
  found.arch_reason = std::move(answer.reason);
  found.arch_probes = std::move(answer.probes);
  found.interception_supported = runs_interception(found.architecture);

  if (found.platform_ok && found.mode_ok) {
    if (wanted.mode == "vhf") {
      found.effective_backend = InputBackend::Vhf;
    } else if (wanted.mode == "sendinput") {
      found.effective_backend = InputBackend::SendInput;
    } else if (found.interception_supported) {
      found.effective_backend = InputBackend::Interception;
    } else {
      found.arm64_driver_fallback = found.architecture == "arm" || found.architecture == "arm64";
      found.vhf_ok = probes.vhf_available();
      found.effective_backend = found.vhf_ok ? InputBackend::Vhf : InputBackend::SendInput;
    }
  }

  found.driver_dll_path = probes.driver_library();
  if (found.needs(InputBackend::Interception)) probe_interception(found, wanted, probes);
  if (found.needs(InputBackend::SendInput)) found.sendinput_ok = probes.sendinput_available();
  if (found.needs(InputBackend::Vhf) && !found.vhf_ok) found.vhf_ok = probes.vhf_available();
  found.has_input_rights = probes.has_input_rights();
  found.ready = back_end_works(found) && found.has_input_rights;
  return found;
}

}  // namespace corvane
