#pragma once

#include <string>

#include "features/feature_run.h"
#include "features/spell/profile_book.h"
#include "features/spell/spell_card.h"

namespace corvane {

// Casts the player's spell profiles, and accumulates haste with those made for it.
class AutoSpell {
 public:
  AutoSpell(const FeatureServices& services, SpellCard& card);

  Worker& worker() { return run_.worker(); }

 private:
  void cast();
  void finish_edit(const ProfileEdit& edit);
  void show_profiles();

  const FeatureServices services_;
  SpellCard& card_;
  ProfileBook book_;
  FeatureRun run_;  // last: its thread uses all of the above
};

}  // namespace corvane
