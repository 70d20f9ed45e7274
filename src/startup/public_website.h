#pragma once

#include "settings/config_manager.h"

namespace corvane {

bool has_public_website(const ConfigManager& settings);
// Opens the address that the settings name in the player's browser. False when there is none, when it is
// no web address, or when no browser takes it.
bool open_public_website(const ConfigManager& settings);

}  // namespace corvane
