#include "screen/reader/capture_settings.h"

#include <limits>

#include "settings/lenient_values.h"
#include "settings/number_settings.h"

namespace corvane {

CaptureOptions read_capture_options(const ConfigManager& settings) {
  const ConfigValue video = settings.get("screen_info.dxcam_video_mode", false);
  return {
      .target_fps = int(normalize_whole(settings.get("screen_info.target_fps", 30), 30, {5, 120})),
      .video_mode = video.as<std::string>() ? read_flag(video).value_or(false) : read_truth(video),
  };
}

WarmUp read_warm_up(const ConfigManager& settings) {
  const auto setting = [&](const char* key) { return settings.get(key, {}); };
  return {
      .enabled = read_flag(setting("screen_info.ocr.warmup_enabled")).value_or(true),
      .ui_runs = int(normalize_whole(setting("screen_info.ocr.warmup_ui_runs"), 2,
                                     {1, std::numeric_limits<int>::max()})),
      .timeout = std::chrono::duration<double>(normalize_real(
          setting("screen_info.ocr.warmup_timeout_sec"), 4.0, {0.5, std::numeric_limits<double>::max()})),
  };
}

}  // namespace corvane
