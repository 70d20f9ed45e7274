#pragma once

#include <filesystem>
#include <fstream>
#include <string>
#include <utility>

namespace corvane {

// The texts that the practice game shows on its bars and in its chat box.
class HudFile {
 public:
  explicit HudFile(std::filesystem::path path) : path_(std::move(path)) {}

  std::string path() const { return path_.string(); }
  // The game never sees half of it.
  void write(const std::string& lines) const {
    const std::filesystem::path next = path_.string() + ".new";
    std::ofstream(next) << lines;
    std::filesystem::rename(next, path_);
  }

 private:
  const std::filesystem::path path_;
};

// Settings that tell the reader where these texts stand, to be followed by others of "ocr".
inline constexpr const char* HUD_REGIONS =
    "  ocr:\n"
    "    regions:\n"
    "      HPbar: {left: 0.02, top: 0.05, width: 0.2, height: 0.04, use_ratio: true}\n"
    "      MPbar: {left: 0.02, top: 0.1, width: 0.2, height: 0.04, use_ratio: true}\n"
    "      聊天對話框: {left: 0.02, top: 0.7, width: 0.45, height: 0.25, use_ratio: true}\n";

}  // namespace corvane
