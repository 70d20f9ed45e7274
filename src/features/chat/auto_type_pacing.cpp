#include "features/chat/auto_type_pacing.h"

#include <algorithm>
#include <cmath>

namespace corvane {
namespace {

constexpr AutoTypePacing::Seconds SHORTEST_WAIT(0.2);
constexpr AutoTypePacing::Seconds FIRST_BACK_OFF(0.8);
constexpr AutoTypePacing::Seconds LONGEST_BACK_OFF(8.0);

}  // namespace

AutoTypePacing::Rest AutoTypePacing::next_rest() {
  const int lines = std::uniform_int_distribution(8, 14)(random_);
  return {lines, std::chrono::seconds(std::uniform_int_distribution(20, 45)(random_))};
}

AutoTypePacing::Seconds AutoTypePacing::after_line(Seconds interval) {
  const bool varies_more = std::bernoulli_distribution(0.2)(random_);
  const double spread = varies_more ? 0.2 : 0.12;
  return std::max(SHORTEST_WAIT, interval * std::uniform_real_distribution(1 - spread, 1 + spread)(random_));
}

AutoTypePacing::Seconds AutoTypePacing::after_failure(int failures) {
  constexpr int DOUBLINGS_TO_THE_LONGEST = 4;
  return std::min(LONGEST_BACK_OFF,
                  FIRST_BACK_OFF * std::exp2(std::clamp(failures - 1, 0, DOUBLINGS_TO_THE_LONGEST)));
}

}  // namespace corvane
