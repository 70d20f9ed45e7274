#pragma once

#include <array>
#include <chrono>
#include <cstddef>
#include <cstdint>
#include <map>
#include <string>
#include <string_view>

#include "screen/reader/display_texts.h"
#include "screen/reader/reader_settings.h"
#include "screen/reader/region_gates.h"
#include "screen/reader/region_workers.h"
#include "screen/reader/text_vote.h"
#include "screen/reader/ui_texts.h"

namespace corvane {

// What is known of the game's texts, out of all readings so far. A region that wasn't read again, or read
// without a usable text, keeps its text.
class ScreenTexts {
 public:
  explicit ScreenTexts(const ReaderSettings& settings) : settings_(settings) {}

  // False for a result that a newer one of its region has overtaken; it changes nothing. Results without a
  // number are always in time.
  bool apply(const RegionResult& result);
  // The UI was found unchanged: its last reading cost no time.
  void reuse_ui();
  // A bar always says something. When it can't be read for a while, "-" takes the place of its old number,
  // which would mislead.
  void forget_unread_bars(std::chrono::steady_clock::time_point now);

  const RegionTexts& regions() const { return regions_; }
  std::string ui_summary() const { return corvane::ui_summary(ui_texts_); }
  // Whether the battle field's text is the last one that was read there; otherwise the vote holds on to an
  // older one.
  bool battle_decided() const { return battle_reading_ == regions_.battle; }
  const LastReading& last_reading(Region region) const { return last_[index(region)]; }

 private:
  static std::size_t index(Region region) { return static_cast<std::size_t>(region); }
  void apply_ui(const RegionResult& result);
  std::string vote(const RegionResult& result);  // empty when nothing is sure enough

  const ReaderSettings& settings_;
  RegionTexts regions_;
  UiTexts ui_texts_;
  std::map<std::string_view, std::chrono::steady_clock::time_point> unread_since_;  // by the bar's name
  std::string battle_reading_;
  std::map<ReadingPlace, TextVote> votes_;
  std::array<LastReading, 2> last_;
  std::array<std::int64_t, 2> applied_sequence_{};
};

}  // namespace corvane
