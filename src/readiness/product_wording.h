#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "base/status.h"
#include "input/input_backend.h"

// What the cards say of input readiness's state, in the product's names of the input modes.
namespace corvane {

// A repair's result for the readiness card: ready input that has no driver to repair says so.
Status format_repair_status(std::optional<InputBackend> backend, std::string_view readiness_status,
                            bool ready);
// An installer's result, with the readiness status behind it where that adds something.
std::string merge_install_status(bool ok, std::string_view install_status, std::string_view readiness_status);
// What the features' status lines show: "待命" when ready, unless the player has something to read.
std::string idle_card_status(std::string_view readiness_status, bool ready);

}  // namespace corvane
