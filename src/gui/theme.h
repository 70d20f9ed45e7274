#pragma once

namespace corvane::theme {

// Gives the whole program its look. Call it once the application exists, before any widget.
void apply();

}  // namespace corvane::theme
