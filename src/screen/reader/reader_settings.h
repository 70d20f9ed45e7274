#pragma once

#include <chrono>
#include <cstddef>
#include <optional>
#include <string>
#include <vector>

#include "screen/line_selection.h"
#include "screen/reader/capture_settings.h"
#include "screen/reader/reader_clock.h"
#include "screen/reader/region_jobs.h"
#include "screen/reader/text_corrections.h"
#include "screen/regions/region_layout.h"
#include "screen/text_engine_settings.h"
#include "screen/vision.h"
#include "settings/config_manager.h"

// How the text reader works: read once when it starts, and the same until it ends.
namespace corvane {

// How a picture comes to be read.
struct RecognitionSettings {
  bool several_variants = true;  // as far as a region's own limit allows them
  double upscale_factor = 1.25;
  bool adaptive_threshold = true;
  bool secondary_on_all_variants = false;
  TextCorrections corrections;
};

struct VoteSettings {
  bool enabled = true;
  int min_hits = 1;
};

// When a region is worth another reading.
struct RegionPolicy {
  VoteSettings vote;
  Seconds min_interval{0};
  double change_threshold = 0;  // below it, the region counts as unchanged
  Seconds refresh_max_age{0};   // an unchanged region is read again after this time
};

struct CaptureSettings {
  bool desktop_duplication =
      true;  // which of two roads the texts and the log speak of; both lead to one grab
  std::string mode = "grab";
  CaptureOptions options;
};

struct ReaderSettings {
  CaptureSettings capture;
  bool only_game_window = true;
  bool pause_when_not_in_front = true;
  Seconds window_refresh{1};
  Seconds idle_status_gap{1.5};

  ReadMode mode = ReadMode::AllText;
  std::vector<std::string> keywords;
  LineFilter filter;
  std::string joiner = "\n";
  std::size_t preview_length = 320;
  std::size_t vote_readings = 6;

  RecognitionSettings recognition;
  std::optional<RecognitionOverrides> secondary_engine;  // none: one engine is enough
  WarmUp warm_up;

  bool separate_regions = true;  // otherwise the whole picture is read as one
  ReadingLimits whole_picture{960, 2};
  VoteSettings whole_picture_vote{true, 2};

  bool parallel = true;  // each region on a thread of its own
  bool split_ui = true;  // a job for each of the UI's subregions
  bool battle_needs_motion = true;
  bool spare_slow_engine = true;
  MotionOptions motion;
  RegionLayout layout;
  RegionPolicy ui;
  RegionPolicy battle;

  const RegionPolicy& policy(Region region) const { return region == Region::Ui ? ui : battle; }
};

// Throws std::invalid_argument, which names the key, for a number that can't be read.
ReaderSettings read_reader_settings(const ConfigManager& settings, bool calibrating);

// The time from one picture to the next. A minimum above the longest time that a player can ask for wins.
Seconds reader_interval(const ConfigManager& settings, double asked_seconds);

}  // namespace corvane
