#include "screen/vision.h"

#include "platform/shared_library.h"

namespace corvane {

const Vision& open_vision(const std::filesystem::path& module) {
  return *static_cast<const Vision*>(platform::SharedLibrary(module).find(VISION_SYMBOL));
}

}  // namespace corvane
