#pragma once

namespace corvane {

// The ways into the game that the program knows. Settings and logs name them "interception",
// "sendinput" and "vhf".
enum class InputBackend { Interception, SendInput, Vhf };

}  // namespace corvane
