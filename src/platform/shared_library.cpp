#include "platform/shared_library.h"

#include <dlfcn.h>

#include <stdexcept>
#include <string>

namespace corvane::platform {

// A bare file name would make the loader search the system's folders.
SharedLibrary::SharedLibrary(const std::filesystem::path& file)
    : handle_(dlopen(std::filesystem::absolute(file).c_str(), RTLD_NOW | RTLD_LOCAL)) {
  if (!handle_) throw std::runtime_error(dlerror());
}

void* SharedLibrary::find(const char* name) const {
  void* const found = dlsym(handle_, name);
  if (!found) throw std::runtime_error(std::string("function not found: ") + name);
  return found;
}

}  // namespace corvane::platform
