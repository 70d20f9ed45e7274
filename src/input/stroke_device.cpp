#include "input/stroke_device.h"

#include "platform/clipboard.h"

namespace corvane {

platform::ShortcutModifiers StrokeDevice::shortcut_modifiers() {
  return platform::shortcut_modifiers();
}

std::optional<platform::WinPoint> StrokeDevice::pointer() {
  return platform::GetCursorPos();
}

std::size_t StrokeDevice::type_text(std::u32string_view text, std::chrono::milliseconds delay,
                                    const Pause& pause) {
  return platform::type_text(text, delay, pause);
}

bool StrokeDevice::set_clipboard(std::string_view text) {
  return platform::set_clipboard_text(text);
}

}  // namespace corvane
