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
  // A bare file name would be looked for in the system's folders.
  const std::filesystem::path library = std::filesystem::absolute(dll_path);
  InterceptionLibrary functions{};
  bind(library, "interception_create_context", functions.create_context);
  bind(library, "interception_destroy_context", functions.destroy_context);
  bind(library, "interception_send", functions.send);
  bind(library, "interception_is_invalid", functions.is_invalid);
  bind(library, "interception_is_keyboard", functions.is_keyboard);
  bind(library, "interception_is_mouse", functions.is_mouse);
  return functions;
}

}  // namespace corvane
