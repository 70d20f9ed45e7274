#pragma once

#include <string>
#include <vector>

#include "features/spell/spell_card.h"
#include "tests/support/recording_card.h"

namespace corvane {

class RecordingSpellCard : public RecordingCard<SpellCard> {
 public:
  // Such as "A B* : F5 F6".
  const std::string& profiles() const { return profiles_; }
  int times_profiles_were_shown() const { return times_shown_; }

  void show_profiles(std::vector<std::string> names, std::string chosen, std::string keys) override {
    ++times_shown_;
    profiles_.clear();
    for (const std::string& name : names) profiles_ += name + (name == chosen ? "* " : " ");
    profiles_ += ": " + keys;
  }

 private:
  std::string profiles_;
  int times_shown_ = 0;
};

}  // namespace corvane
