#pragma once

#include <chrono>

#include "settings/config_manager.h"

// How the reader of screen texts takes its pictures and begins.
namespace corvane {

struct CaptureOptions {
  int target_fps = 30;
  bool video_mode = false;
  bool operator==(const CaptureOptions&) const = default;
};
CaptureOptions read_capture_options(const ConfigManager& settings);

// Readings before the first real one, which would otherwise be the slow one.
struct WarmUp {
  bool enabled = true;
  int ui_runs = 2;
  std::chrono::duration<double> timeout{4.0};
  bool operator==(const WarmUp&) const = default;
};
WarmUp read_warm_up(const ConfigManager& settings);

}  // namespace corvane
