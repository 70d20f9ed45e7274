#pragma once

#include <string_view>

namespace corvane::platform {

// Puts a UTF-8 text on the clipboard, where it stays readable until another program takes the clipboard
// over or this one ends. True only when it can really be read; an empty text is refused and changes nothing.
bool set_clipboard_text(std::string_view text);

}  // namespace corvane::platform
