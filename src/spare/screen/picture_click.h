#pragma once

#include <filesystem>
#include <span>
#include <stop_token>
#include <string>

#include "settings/config_manager.h"
#include "spare/screen/picture_search.h"
#include "spare/screen/screen_scan.h"

namespace corvane {

struct PictureTools {
  decltype(&find_picture) find;  // null when its library isn't installed
  TakeGamePicture take_picture;
};

// Clicks the middle of the picture that the settings name, wherever the game shows it. A relative file is
// looked for in `folders`, in their order. Answers "已送出", or what went wrong; without a sender nothing is
// looked for.
std::string click_picture(const ConfigManager& settings, std::span<const std::filesystem::path> folders,
                          const WindowRecord& game, InputSender* sender, const PictureTools& tools,
                          const std::stop_token& stop = {});

}  // namespace corvane
