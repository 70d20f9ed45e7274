#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "input/input_backend.h"

namespace corvane {

// What one look at the machine found out about its input: everything that status and detail texts,
// the choice of the sender and the installation go by.
struct MachineReport {
  bool ready = false;

  std::string platform_name;
  std::string injection_mode;
  bool platform_ok = false;
  std::string architecture = "unknown";
  std::string arch_reason = "unknown";
  std::vector<std::pair<std::string, std::string>> arch_probes;  // a probe's name and its answer
  bool mode_ok = false;

  std::optional<InputBackend> effective_backend;  // none on an unsupported platform or in an unknown mode
  bool arm64_driver_fallback = false;
  bool needs(InputBackend backend) const { return effective_backend == backend; }

  bool interception_supported = false;
  std::filesystem::path driver_dll_path;
  bool driver_dll_ok = false;
  bool interception_service_ok = false;
  bool interception_device_ok = false;
  bool interception_context_ok = false;
  bool interception_send_ok = false;
  std::optional<int> detected_keyboard_id;
  std::optional<int> detected_mouse_id;
  bool interception_ok() const { return interception_service_ok && interception_device_ok; }

  bool sendinput_ok = false;
  bool vhf_ok = false;
  bool has_input_rights = false;
};

}  // namespace corvane
