#pragma once

#include <filesystem>
#include <stop_token>
#include <string>
#include <vector>

#include "base/status.h"
#include "readiness/machine.h"
#include "readiness/notice.h"
#include "settings/config_manager.h"

// Installing the Interception driver by its own installer program.
namespace corvane {

// In place of an installation, on a desktop where no driver could help.
Notice no_simulated_input_notice();

struct InstallerCommand {
  std::filesystem::path path;  // empty when the setting is
  std::vector<std::string> args;
};
InstallerCommand installer_command(const ConfigManager& settings, const std::filesystem::path& base_path);

// Runs an installer to its end, for ten minutes at most.
InstallerRun run_installer(const std::filesystem::path& installer, const std::vector<std::string>& args,
                           std::stop_token stop);

// The file whose mere presence says that the first installation has been done.
std::filesystem::path bootstrap_marker_path(const ConfigManager& settings,
                                            const std::filesystem::path& base_path);
void write_bootstrap_marker(const std::filesystem::path& marker_path);

struct InstallResult {
  bool ok;
  Status status;
};
// The player's own wish to install: says what happens at each step.
InstallResult install_interception_driver_once(const ConfigManager& settings,
                                               const std::filesystem::path& base_path, const Machine& machine,
                                               const ShowNotice& show, std::stop_token stop);

}  // namespace corvane
