#pragma once

#include <filesystem>
#include <stop_token>
#include <string>

#include "app/runtime/runtime_machine.h"
#include "src/config_manager.h"
#include "src/gui_port/message_boxes.h"

namespace corvane {

struct BootstrapResult {
  bool ready;
  std::string status;
};

// Makes sure that the chosen back-end can work, at each start and for a repair. When the Interception
// driver is missing, it installs it: on the first run, later only where the settings allow a repair.
BootstrapResult bootstrap_dependencies(ConfigManager& settings, const std::filesystem::path& base_path,
                                       const RuntimeMachine& machine, const ShowNotice& show,
                                       std::stop_token stop);

}  // namespace corvane
