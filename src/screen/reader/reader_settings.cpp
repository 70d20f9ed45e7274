#include "screen/reader/reader_settings.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <limits>
#include <stdexcept>
#include <string_view>

#include "base/text_utils.h"
#include "log/logger.h"
#include "settings/lenient_values.h"
#include "settings/number_settings.h"

namespace corvane {
namespace {

// The reader doesn't guess at numbers: a start with one that can't be read fails.
template <typename Number, typename Read>
Number required(const ConfigManager& settings, std::string_view key, Number fallback, Read read) {
  const auto value = settings.get(key);
  if (!value) return fallback;
  if (const auto number = read(*value)) return static_cast<Number>(*number);
  throw std::invalid_argument(fmt::format("{} is no number", key));
}

int whole(const ConfigManager& settings, std::string_view key, int fallback,
          int low = std::numeric_limits<int>::min()) {
  const auto read = [low](const ConfigValue& value) -> std::optional<std::int64_t> {
    const auto number = read_whole(value);
    if (!number) return std::nullopt;
    return std::clamp<std::int64_t>(*number, low, std::numeric_limits<int>::max());
  };
  return required(settings, key, fallback, read);
}

double real(const ConfigManager& settings, std::string_view key, double fallback) {
  return required(settings, key, fallback, read_real);
}

bool truth(const ConfigManager& settings, std::string_view key, bool fallback) {
  return read_truth(settings.get(key, fallback));
}

std::string text(const ConfigManager& settings, std::string_view key, std::string_view fallback) {
  const ConfigValue value = settings.get(key, std::string(fallback));
  return read_truth(value) ? read_text(value) : std::string(fallback);
}

CaptureSettings read_capture(const ConfigManager& settings) {
  CaptureSettings capture;
  capture.desktop_duplication =
      to_lower(trim(read_text(settings.get("screen_info.capture_backend", "dxcam")))) == "dxcam";
  if (to_lower(trim(text(settings, "screen_info.dxcam_capture_mode", "grab"))) == "stream") {
    capture.mode = "stream";
  }
  capture.options = read_capture_options(settings);
  return capture;
}

// Settings of one region: here a value that can't be read counts as none.
RegionPolicy read_policy(const ConfigManager& settings, std::string_view region,
                         const RegionPolicy& fallback) {
  const auto value = [&](std::string_view key, ConfigValue other) {
    return settings.get(fmt::format("screen_info.ocr.regions.{}.{}", region, key), std::move(other));
  };
  const auto number = [&](std::string_view key, double other) {
    return normalize_real(value(key, other), other, {0, std::numeric_limits<double>::max()});
  };
  RegionPolicy policy;
  policy.vote.enabled = read_truth(value("temporal_vote_enabled", fallback.vote.enabled));
  policy.vote.min_hits =
      static_cast<int>(normalize_whole(value("temporal_vote_min_hits", fallback.vote.min_hits),
                                       fallback.vote.min_hits, {1, std::numeric_limits<int>::max()}));
  policy.min_interval = Seconds(number("min_interval_sec", fallback.min_interval.count()));
  policy.change_threshold = number("change_threshold", fallback.change_threshold);
  policy.refresh_max_age = Seconds(number("refresh_max_age_sec", fallback.refresh_max_age.count()));
  return policy;
}

std::optional<RecognitionOverrides> read_secondary_engine(const ConfigManager& settings) {
  if (!truth(settings, "screen_info.ocr.enable_secondary_en_reader", true)) return std::nullopt;
  RecognitionOverrides names;
  names.language = trim(text(settings, "screen_info.ocr.secondary_rec_lang_type", "en"));
  names.model = trim(text(settings, "screen_info.ocr.secondary_rec_model_type", "mobile"));
  const std::string version = trim(text(settings, "screen_info.ocr.secondary_rec_ocr_version", ""));
  if (!version.empty()) names.version = version;
  return names;
}

}  // namespace

ReaderSettings read_reader_settings(const ConfigManager& settings, bool calibrating) {
  ReaderSettings reader;
  reader.capture = read_capture(settings);
  reader.motion.diff_threshold = whole(settings, "screen_info.motion.diff_threshold", 25);
  reader.motion.min_area = whole(settings, "screen_info.motion.min_area", 120);
  reader.motion.max_area = whole(settings, "screen_info.motion.max_area", 25000);

  reader.filter.min_score = real(settings, "screen_info.ocr.min_score", 0.55);
  reader.keywords = read_keywords(settings.get("screen_info.ocr.keywords", {}));
  reader.mode = calibrating ? ReadMode::AllText : read_mode(settings.get("screen_info.ocr.read_mode", {}));
  reader.filter.max_lines =
      static_cast<std::size_t>(whole(settings, "screen_info.ocr.all_text_max_lines", 12, 1));
  reader.joiner = text(settings, "screen_info.ocr.all_text_joiner", "\n");
  reader.preview_length =
      static_cast<std::size_t>(whole(settings, "screen_info.ocr.all_text_preview_max_chars", 320, 32));
  reader.whole_picture.max_side = whole(settings, "screen_info.ocr.max_side", 960, 480);
  reader.whole_picture.max_variants = whole(settings, "screen_info.ocr.max_variants", 2, 1);

  RecognitionSettings& recognition = reader.recognition;
  recognition.several_variants = truth(settings, "screen_info.ocr.mixed_text_boost", true);
  recognition.upscale_factor = real(settings, "screen_info.ocr.upscale_factor", 1.25);
  recognition.adaptive_threshold = truth(settings, "screen_info.ocr.enable_adaptive_threshold", true);
  recognition.secondary_on_all_variants =
      truth(settings, "screen_info.ocr.secondary_reader_on_all_variants", false);
  recognition.corrections = {truth(settings, "screen_info.ocr.enable_common_ocr_corrections", true),
                             read_text_replacements(settings.get("screen_info.ocr.text_replacements", {}))};
  reader.warm_up = read_warm_up(settings);
  reader.secondary_engine = read_secondary_engine(settings);

  const double relaxed = real(settings, "screen_info.ocr.mixed_text_relaxed_min_score", 0.35);
  if (truth(settings, "screen_info.ocr.enable_mixed_relaxed_score", false)) {
    reader.filter.relaxed_min_score = relaxed;
  }

  reader.whole_picture_vote = {truth(settings, "screen_info.ocr.temporal_vote_enabled", true),
                               whole(settings, "screen_info.ocr.temporal_vote_min_hits", 2, 1)};
  reader.vote_readings =
      static_cast<std::size_t>(whole(settings, "screen_info.ocr.temporal_vote_frames", 6, 1));

  reader.separate_regions = truth(settings, "screen_info.ocr.dual_regions_enabled", true);
  reader.parallel = truth(settings, "screen_info.ocr.dual_region_parallel_ocr", true);
  reader.split_ui = truth(settings, "screen_info.ocr.ui_split_into_primary_regions", true);
  reader.battle_needs_motion = truth(settings, "screen_info.ocr.battle_motion_required", true);
  reader.layout = read_region_layout(settings);

  const VoteSettings& vote = reader.whole_picture_vote;
  // No vote on the UI: while health falls, it would go on showing an older number.
  reader.ui = read_policy(settings, "ui", {{false, 1}, Seconds(0), 1.2, Seconds(1.6)});
  reader.battle = read_policy(settings, "battle", {vote, Seconds(1), 0, Seconds(0)});
  // An unchanged UI is never left unread for longer than a second.
  Seconds& max_age = reader.ui.refresh_max_age;
  max_age = max_age > Seconds(0) ? std::min(max_age, Seconds(1)) : Seconds(1);

  reader.spare_slow_engine = truth(settings, "screen_info.ocr.performance_guard_enabled", true);
  reader.only_game_window = truth(settings, "screen_info.only_game_window", true);
  reader.pause_when_not_in_front = truth(settings, "screen_info.pause_when_game_not_foreground", true);
  reader.window_refresh = Seconds(std::max(0.3, real(settings, "screen_info.window_refresh_sec", 1)));
  reader.idle_status_gap = Seconds(std::max(0.5, real(settings, "screen_info.idle_log_gap_sec", 1.5)));

  if (calibrating && truth(settings, "screen_info.ocr.ui_calibration_preview_window", false)) {
    logging::root.warning(
        "UI 區校正預覽視窗已停用：OpenCV HighGUI 不在主執行緒，改用 GUI 文字校正以避免當機");
  }
  return reader;
}

Seconds reader_interval(const ConfigManager& settings, double asked_seconds) {
  const double shortest = std::max(0.05, real(settings, "screen_info.min_interval_sec", 0.5));
  // In this order, so that no number (NaN) gives the longest.
  return Seconds(std::max(shortest, std::min(2.0, asked_seconds)));
}

}  // namespace corvane
