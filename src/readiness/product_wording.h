#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "input/input_backend.h"

// What the cards say of the input runtime's state, in the product's names of the input modes.
namespace corvane {

// A repair's result for the runtime card: a ready runtime that has no driver to repair says so.
std::string format_runtime_repair_status(std::optional<InputBackend> backend, std::string_view runtime_status,
                                         bool ready);
// An installer's result, with the runtime's status behind it where that adds something.
std::string merge_runtime_install_status(bool ok, std::string_view install_status,
                                         std::string_view runtime_status);
// What the features' status lines show: "待命" when ready, unless the player has something to read.
std::string resolve_runtime_panel_status(std::string_view runtime_status, bool ready);

}  // namespace corvane
