#include "tests/support/fake_driver.h"

#include <cstdint>
#include <cstring>

namespace corvane {

FakeDriver& fake_driver() {
  static FakeDriver driver;
  return driver;
}

}  // namespace corvane

using corvane::fake_driver;

extern "C" {

void* interception_create_context() {
  if (!fake_driver().gives_context) return nullptr;
  ++fake_driver().open_contexts;
  return &fake_driver();
}

void interception_destroy_context(void*) {
  --fake_driver().open_contexts;
}

std::int32_t interception_is_keyboard(std::int32_t device) {
  return fake_driver().keyboards.contains(device);
}
std::int32_t interception_is_mouse(std::int32_t device) {
  return fake_driver().mice.contains(device);
}
std::int32_t interception_is_invalid(std::int32_t device) {
  return !interception_is_keyboard(device) && !interception_is_mouse(device);
}

std::int32_t interception_send(void*, std::int32_t device, const void* stroke, std::uint32_t) {
  // Both records begin with 16-bit fields: a key's code and state, a mouse's state.
  std::uint16_t fields[2];
  std::memcpy(fields, stroke, sizeof fields);
  const corvane::DriverStroke sent = interception_is_keyboard(device)
                                         ? corvane::DriverStroke{device, fields[0], fields[1]}
                                         : corvane::DriverStroke{device, 0, fields[0]};
  fake_driver().strokes.push_back(sent);
  return fake_driver().accepts(sent) ? 1 : 0;
}

}  // extern "C"
