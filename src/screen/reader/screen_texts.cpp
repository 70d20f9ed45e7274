#include "screen/reader/screen_texts.h"

#include <utility>

#include "screen/regions/region_names.h"

namespace corvane {

bool ScreenTexts::apply(const RegionResult& result) {
  const Region region = result.place.region;
  if (result.sequence > 0) {
    std::int64_t& applied = applied_sequence_[index(region)];
    if (result.sequence < applied) return false;
    applied = result.sequence;
  }
  last_[index(region)] = {result.scheduled_at, result.took};

  if (region == Region::Battle) {
    if (std::string text = vote(result); !text.empty()) regions_.battle = std::move(text);
  } else {
    apply_ui(result);
  }
  return true;
}

void ScreenTexts::apply_ui(const RegionResult& result) {
  const std::string& subregion = result.place.subregion;
  UiTexts read;
  if (subregion.empty()) {
    read = texts_by_subregion(result.lines, settings_.filter);
  } else if (std::string text = vote(result); !text.empty()) {
    read.emplace(subregion, std::move(text));
  }
  update_texts(ui_texts_, read);
  for (const std::string_view bar : BAR_NAMES) {
    if (!subregion.empty() && subregion != bar) continue;
    if (read.contains(std::string(bar))) {
      unread_since_.erase(bar);
    } else {
      unread_since_.try_emplace(bar, result.scheduled_at);
    }
  }
  regions_.ui = ui_text(ui_texts_);
}

void ScreenTexts::forget_unread_bars(std::chrono::steady_clock::time_point now) {
  constexpr std::chrono::seconds A_WHILE{1};
  for (const auto& [bar, since] : unread_since_) {
    const auto known = ui_texts_.find(std::string(bar));
    if (known != ui_texts_.end() && now - since >= A_WHILE) known->second = std::string("-");
  }
  regions_.ui = ui_text(ui_texts_);
}

void ScreenTexts::reuse_ui() {
  if (!regions_.ui.empty()) last_[index(Region::Ui)].took = {};
}

std::string ScreenTexts::vote(const RegionResult& result) {
  const std::vector<OcrLine> lines = select_lines(result.lines, settings_.filter);
  const std::string text = join_texts(lines, settings_.joiner);
  if (text.empty()) return text;
  if (result.place.region == Region::Battle) battle_reading_ = text;
  const VoteSettings& vote = settings_.policy(result.place.region).vote;
  if (!vote.enabled) return text;
  TextVote& history = votes_.try_emplace(result.place, settings_.vote_readings).first->second;
  return history.vote(text, mean_score(lines), vote.min_hits);
}

}  // namespace corvane
