#pragma once

#include <filesystem>

namespace corvane::platform {

// Says which process a folder belongs to. The end of the process frees it, whatever its end is.
class FolderLock {
 public:
  explicit FolderLock(const std::filesystem::path& folder);
  ~FolderLock();
  FolderLock(const FolderLock&) = delete;
  FolderLock& operator=(const FolderLock&) = delete;

  bool take() const;  // false: another one has it

 private:
  const int descriptor_;
};

}  // namespace corvane::platform
