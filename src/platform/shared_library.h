#pragma once

#include <filesystem>

namespace corvane::platform {

// A library that is opened while the program runs. It stays loaded for the life of the process.
class SharedLibrary {
 public:
  explicit SharedLibrary(const std::filesystem::path& file);  // throws std::runtime_error

  void* find(const char* name) const;  // a function or a variable; throws std::runtime_error

 private:
  void* const handle_;
};

}  // namespace corvane::platform
