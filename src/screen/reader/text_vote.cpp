#include "screen/reader/text_vote.h"

#include <algorithm>
#include <map>
#include <tuple>

#include "base/text_utils.h"

namespace corvane {

std::string TextVote::vote(std::string_view text, double score, int min_hits) {
  std::string current = trim(text);
  if (current.empty()) return current;
  readings_.push_back({current, score});
  if (readings_.size() > std::max<std::size_t>(1, limit_)) readings_.pop_front();

  struct Votes {
    int hits = 0;
    double scores = 0;
    std::size_t newest = 0;
    auto rank() const { return std::tuple(hits, scores / hits, newest); }
  };
  std::map<std::string_view, Votes> votes;
  for (std::size_t i = 0; i < readings_.size(); ++i) {
    Votes& own = votes[readings_[i].text];
    ++own.hits;
    own.scores += readings_[i].score;
    own.newest = i;
  }
  const auto winner =
      std::ranges::max_element(votes, {}, [](const auto& entry) { return entry.second.rank(); });
  return winner->second.hits >= min_hits ? std::string(winner->first) : current;
}

}  // namespace corvane
