#pragma once

#include <cstddef>
#include <string>
#include <string_view>

// How the panel words what was read.
namespace corvane {

struct RegionTexts {
  std::string ui;
  std::string battle;
  bool operator==(const RegionTexts&) const = default;
};

std::string in_sections(const RegionTexts& texts);  // each under its title; empty when nothing was read
RegionTexts or_dashes(const RegionTexts& texts);    // "-" for a region without text

// At most `max_length` characters, 16 at least, and "..." when something was cut off.
std::string cut_preview(std::string_view text, std::size_t max_length);

struct ReadingTimes {
  double capture_ms = 0;
  double ui_ms = 0;
  double battle_ms = 0;
  std::size_t waiting_jobs = 0;
};
std::string describe_times(const ReadingTimes& times);  // "cap=12.3ms, ui=80.0ms, battle=0.0ms, q=3"
std::string times_suffix(const ReadingTimes& times);    // the same behind a status text: " | perf(…)"

}  // namespace corvane
