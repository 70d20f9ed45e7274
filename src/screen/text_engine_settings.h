#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "screen/vision.h"
#include "settings/config_manager.h"

// Starts the text engine as the settings ask for it.
namespace corvane {

// What a second reader has in place of the settings' own values. An empty text asks for the default.
struct RecognitionOverrides {
  std::optional<std::string> language;
  std::optional<std::string> model;
  std::optional<std::string> version;
};

// By the names that the settings and the log use, such as "Rec.lang_type".
using EngineParameters = std::map<std::string, std::string>;
// A recognition setting that names nothing we know is logged and left out.
EngineParameters read_engine_parameters(const ConfigManager& settings,
                                        const RecognitionOverrides& overrides = {});

struct FoundVision {
  const Vision* vision = nullptr;
  std::string error;  // why there is none
};
// Where the engine's module may lie: beside the program, or where the system keeps its libraries.
std::vector<std::filesystem::path> vision_modules();
FoundVision find_vision(const std::vector<std::filesystem::path>& modules = vision_modules());

struct OpenedTextEngine {
  std::unique_ptr<TextEngine> engine;  // null when it couldn't be started
  const Vision* vision = nullptr;      // what the engine's module offers besides; set when there is an engine
  std::string error;                   // why there is none, for `describe_engine_failure`
};
OpenedTextEngine open_text_engine(const ConfigManager& settings, const RecognitionOverrides& overrides = {},
                                  const std::vector<std::filesystem::path>& modules = vision_modules());

// For a status text.
std::string describe_engine_failure(std::string_view error);

}  // namespace corvane
