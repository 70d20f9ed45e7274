#pragma once

#include <filesystem>
#include <memory>
#include <string>

#include "input/input_sender.h"
#include "settings/config_manager.h"

// From the chosen back-end to one working sender, or to the words for why there is none.
namespace corvane {

struct BringUpResult {
  std::shared_ptr<InputSender> sender;  // none after a failure
  std::string error;                    // the status to show then; begins with "環境未就緒："
};

BringUpResult init_sendinput_sender();
BringUpResult init_vhf_sender(const ConfigManager& cfg);
// Interception with the configured devices, else with detected ones, which are then stored.
BringUpResult init_driver_sender_with_fallback(ConfigManager& cfg, const std::filesystem::path& base_path);

// The driver library to load: the configured one or one of the tools folder. When no file is there it is
// the configured path, empty without one.
std::filesystem::path pick_interception_dll_path(const ConfigManager& cfg,
                                                 const std::filesystem::path& base_path);

bool is_vhf_device_available();

}  // namespace corvane
