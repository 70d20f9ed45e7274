#pragma once

#include <filesystem>
#include <functional>
#include <stop_token>
#include <string>
#include <vector>

#include "readiness/machine_report.h"
#include "readiness/sender_bring_up.h"

namespace corvane {

// Only an installer that itself ran and ended with 0 has succeeded. Abandoned: the program is closing,
// the installer goes on by itself.
enum class InstallerRun { Succeeded, Failed, Abandoned };

// The machine as the program meets it. Every call may take its time and come from any thread.
struct Machine {
  std::function<MachineReport()> detect;
  std::function<BringUpResult(InputBackend)> create_sender;
  std::function<InstallerRun(const std::filesystem::path& installer, const std::vector<std::string>& args,
                             std::stop_token)>
      run_installer;
};

// The machine that the program runs on. The settings have to outlive it.
Machine this_machine(ConfigManager& settings, const std::filesystem::path& base_path);

}  // namespace corvane
