#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "src/input_backend.h"

// Two vocabularies: inside, logs and the runtime card speak of Interception, SendInput and VHF; features
// show the player the product's names of the input modes.
namespace corvane {

// The word that settings and logs use, such as "sendinput"; empty for none.
std::string_view backend_word(std::optional<InputBackend> backend);
// "SendInput", "VHF" or "Interception", which also stands for none.
std::string backend_display_name(std::optional<InputBackend> backend);

// The input mode's name for a back-end label; empty counts as "Interception", other texts are re-worded.
std::string to_product_backend_label(std::string_view label);
std::string to_product_runtime_status(std::string_view text);

// A repair's result for the runtime card: a ready runtime that has no driver to repair says so.
std::string format_runtime_repair_status(std::optional<InputBackend> backend, std::string_view runtime_status,
                                         bool ready);
// An installer's result, with the runtime's status behind it where that adds something.
std::string merge_runtime_install_status(bool ok, std::string_view install_status,
                                         std::string_view runtime_status);
// What the features' status lines show: "待命" when ready, unless the player has something to read.
std::string resolve_runtime_panel_status(std::string_view runtime_status, bool ready);

}  // namespace corvane
