#include "screen/reader/screen_texts.h"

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
    return true;
  }
  if (result.place.subregion.empty()) {
    update_texts(ui_texts_, texts_by_subregion(result.lines, settings_.filter));
  } else if (std::string text = vote(result); !text.empty()) {
    ui_texts_[result.place.subregion] = std::move(text);
  }
  regions_.ui = ui_text(ui_texts_);
  return true;
}

void ScreenTexts::reuse_ui() {
  if (!regions_.ui.empty()) last_[index(Region::Ui)].took = {};
}

std::string ScreenTexts::vote(const RegionResult& result) {
  const std::vector<OcrLine> lines = select_lines(result.lines, settings_.filter);
  const std::string text = join_texts(lines, settings_.joiner);
  const VoteSettings& vote = settings_.policy(result.place.region).vote;
  if (text.empty() || !vote.enabled) return text;
  TextVote& history = votes_.try_emplace(result.place, settings_.vote_readings).first->second;
  return history.vote(text, mean_score(lines), vote.min_hits);
}

}  // namespace corvane
