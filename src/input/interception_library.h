#pragma once

#include <cstdint>
#include <filesystem>

namespace corvane {

// The functions of the Interception driver's library.
struct InterceptionLibrary {
  using Context = void*;  // null: the driver isn't ready

  Context (*create_context)();
  void (*destroy_context)(Context);
  // The number of strokes that went in.
  std::int32_t (*send)(Context, std::int32_t device, const void* strokes, std::uint32_t count);
  std::int32_t (*is_invalid)(std::int32_t device);
  std::int32_t (*is_keyboard)(std::int32_t device);
  std::int32_t (*is_mouse)(std::int32_t device);
};

// Throws when the file is missing, is no library or lacks one of the functions. A library stays loaded
// for the life of the process.
InterceptionLibrary load_interception_library(const std::filesystem::path& dll_path);

}  // namespace corvane
