#include "input/interception_library.h"

#include <dlfcn.h>

#include <stdexcept>
#include <string>

#include "base/safe_file.h"

namespace corvane {
namespace {

template <typename Function>
void bind(void* library, const char* name, Function& function) {
  function = reinterpret_cast<Function>(dlsym(library, name));
  if (!function) throw std::runtime_error(std::string("function not found: ") + name);
}

}  // namespace

InterceptionLibrary load_interception_library(const std::filesystem::path& dll_path) {
  if (!is_file(dll_path)) {
    throw std::runtime_error("找不到 Interception DLL: " + dll_path.string());
  }
  // A bare file name would make the loader search the system's folders.
  void* library = dlopen(std::filesystem::absolute(dll_path).c_str(), RTLD_NOW | RTLD_LOCAL);
  if (!library) throw std::runtime_error(dlerror());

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
