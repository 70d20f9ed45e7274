#pragma once

#include <filesystem>

namespace corvane {

// The folder belongs to one running program: a second one would overwrite what the first has saved, and
// PageUp would start the clicking in both.
class ProgramFolder {
 public:
  explicit ProgramFolder(std::filesystem::path folder);
  ~ProgramFolder();  // free for the next one
  ProgramFolder(const ProgramFolder&) = delete;
  ProgramFolder& operator=(const ProgramFolder&) = delete;

  // Makes it ours, if need be once a program that is closing has ended. False when one runs there already:
  // its window is in front then. Throws when that one shows none on this desktop.
  bool enter();

 private:
  bool take() const;

  const std::filesystem::path folder_;
  const int descriptor_;
};

}  // namespace corvane
