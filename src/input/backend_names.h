#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "input/input_backend.h"

// Two vocabularies: inside, logs and the readiness card speak of Interception, SendInput and VHF; features
// show the player the product's names of the input modes.
namespace corvane {

// The word that settings and logs use, such as "sendinput"; empty for none.
std::string_view backend_word(std::optional<InputBackend> backend);
// "SendInput", "VHF" or "Interception", which also stands for none.
std::string backend_display_name(std::optional<InputBackend> backend);

// The input mode's name for a back-end label; empty counts as "Interception", other texts are re-worded.
std::string to_product_backend_label(std::string_view label);
std::string to_product_status(std::string_view text);

}  // namespace corvane
