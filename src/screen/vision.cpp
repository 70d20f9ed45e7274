#include "screen/vision.h"

#include "platform/system_calls.h"

namespace corvane {

const Vision& open_vision(const std::filesystem::path& module) {
  return *static_cast<const Vision*>(platform::library_symbol(module, VISION_SYMBOL));
}

}  // namespace corvane
