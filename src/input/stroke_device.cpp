#include "input/stroke_device.h"

#include "platform/clipboard.h"
#include "platform/input_calls.h"
#include "platform/pointer_pen.h"

namespace corvane {

std::optional<platform::WinPoint> Mouse::left_at(Button button, platform::WinPoint place,
                                                 const Pause& pause) {
  const platform::PointerPen pen(place);
  if (!move_to(place.x, place.y, pause)) return std::nullopt;
  if (!(button == Button::Down ? press_left() : release_left())) return std::nullopt;
  return platform::GetCursorPos().value_or(platform::WinPoint{-1, -1});  // the stroke is out, wherever
}

platform::ShortcutModifiers StrokeDevice::shortcut_modifiers() {
  return platform::shortcut_modifiers();
}

std::size_t StrokeDevice::type_text(std::u32string_view text, std::chrono::milliseconds delay,
                                    const Pause& pause) {
  return platform::type_text(text, delay, pause);
}

bool StrokeDevice::set_clipboard(std::string_view text) {
  return platform::set_clipboard_text(text);
}

}  // namespace corvane
