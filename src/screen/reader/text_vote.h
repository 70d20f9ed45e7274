#pragma once

#include <cstddef>
#include <deque>
#include <string>
#include <string_view>

namespace corvane {

// Steadies the text of one place on the screen: a digit that is misread in one picture doesn't show.
class TextVote {
 public:
  explicit TextVote(std::size_t readings) : limit_(readings) {}

  // The text that most of the last readings agree on, this one included. While none was seen `min_hits`
  // times, the new reading itself. An empty one isn't counted.
  std::string vote(std::string_view text, double score, int min_hits);

 private:
  struct Reading {
    std::string text;
    double score;
  };
  std::size_t limit_;
  std::deque<Reading> readings_;  // the oldest first
};

}  // namespace corvane
