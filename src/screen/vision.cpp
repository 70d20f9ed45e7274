#include "screen/vision.h"

#include <dlfcn.h>

#include <stdexcept>

namespace corvane {

const Vision& open_vision(const std::filesystem::path& module) {
  // Never closed: pictures and engines that it made may live on.
  void* const library = dlopen(module.c_str(), RTLD_NOW | RTLD_LOCAL | RTLD_NODELETE);
  if (!library) throw std::runtime_error(dlerror());
  const void* const vision = dlsym(library, VISION_SYMBOL);
  if (!vision) throw std::runtime_error(dlerror());
  return *static_cast<const Vision*>(vision);
}

}  // namespace corvane
