#pragma once

#include <filesystem>

#include "platform/folder_lock.h"

namespace corvane {

// The folder belongs to one running program: a second one would overwrite what the first has saved, and
// PageUp would start the clicking in both.
class ProgramFolder {
 public:
  explicit ProgramFolder(std::filesystem::path folder);

  // Makes it ours, if need be once a program that is closing has ended. False when one runs there already:
  // its window is in front then. Throws when that one shows none on this desktop.
  bool enter();

 private:
  const std::filesystem::path folder_;
  platform::FolderLock lock_;  // free for the next one at our end
};

}  // namespace corvane
