#pragma once

#include <filesystem>
#include <functional>
#include <optional>
#include <string>

#include "readiness/arch_detection.h"
#include "readiness/interception_probing.h"
#include "readiness/machine_report.h"
#include "settings/config_manager.h"

namespace corvane {

// The questions to the machine. They load libraries and send test input, so that each is asked only
// where its answer counts.
struct MachineProbes {
  std::string platform_name = "win32";
  std::function<std::optional<std::string>()> build_target_arch;
  std::function<ArchDetail()> machine_arch;
  std::function<std::filesystem::path()> driver_library;
  std::function<bool(const std::filesystem::path&)> file_exists;
  std::function<bool()> interception_installed;
  std::function<InterceptionDeviceIds(const std::filesystem::path&)> interception_device_ids;
  std::function<bool(const std::filesystem::path&)> interception_context;
  std::function<bool(const std::filesystem::path&, int keyboard_id, int mouse_id)> interception_send;
  std::function<bool()> sendinput_available;
  std::function<bool()> vhf_available;
  std::function<bool()> has_input_rights;
};

// What the player has asked for. An id that is missing, unreadable or below 1 counts as none.
struct InjectionSettings {
  std::string mode = "driver";
  std::optional<int> keyboard_id;
  std::optional<int> mouse_id;
};
InjectionSettings read_injection_settings(const ConfigManager& settings);

// Chooses the back-end and finds out whether it can work now.
MachineReport detect_requirements(const InjectionSettings& wanted, const MachineProbes& probes);

}  // namespace corvane
