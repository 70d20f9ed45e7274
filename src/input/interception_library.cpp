#include "input/interception_library.h"

#include <stdexcept>
#include <string>

#include "base/paths.h"
#include "platform/system_calls.h"

namespace corvane {
namespace {

template <typename Function>
void bind(const std::filesystem::path& library, const char* name, Function& function) {
  function = reinterpret_cast<Function>(platform::library_symbol(library, name));
}

}  // namespace

InterceptionLibrary load_interception_library(const std::filesystem::path& dll_path) {
  if (!is_file(dll_path)) {
    throw std::runtime_error("找不到 Interception DLL: " + dll_path.string());
  }
  InterceptionLibrary functions{};
  bind(dll_path, "interception_create_context", functions.create_context);
  bind(dll_path, "interception_destroy_context", functions.destroy_context);
  bind(dll_path, "interception_send", functions.send);
  bind(dll_path, "interception_is_invalid", functions.is_invalid);
  bind(dll_path, "interception_is_keyboard", functions.is_keyboard);
  bind(dll_path, "interception_is_mouse", functions.is_mouse);
  return functions;
}

}  // namespace corvane
