#pragma once

#include <filesystem>
#include <stop_token>
#include <string>

#include "readiness/machine.h"
#include "readiness/notice.h"
#include "settings/config_manager.h"

namespace corvane {

struct BootstrapResult {
  bool ready;
  std::string status;
};

// Makes sure that the chosen back-end can work, at each start and for a repair. When the Interception
// driver is missing, it installs it: on the first run, later only where the settings allow a repair.
BootstrapResult bootstrap_dependencies(ConfigManager& settings, const std::filesystem::path& base_path,
                                       const Machine& machine, const ShowNotice& show, std::stop_token stop);

}  // namespace corvane
