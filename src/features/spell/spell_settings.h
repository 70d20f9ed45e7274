#pragma once

#include <cstdint>
#include <string>
#include <variant>

#include "features/spell/cast_run.h"
#include "features/spell/haste_plan.h"
#include "features/spell/profile_book.h"
#include "settings/config_manager.h"

namespace corvane {

ProfileBook read_profile_book(const ConfigManager& settings);
// False when the file didn't take it; this run still does.
bool store_profile_book(ConfigManager& settings, const ProfileBook& book);

struct SpellSettings {
  CastTiming cast;
  HasteRules haste;  // as the character's wisdom gives it
};
struct UnreadableSetting {
  std::string key;
};
// Read anew for each run. Delays that can't be read have defaults; a wrong whole number would spoil a run
// of an hour, so the player hears of it.
std::variant<SpellSettings, UnreadableSetting> read_spell_settings(const ConfigManager& settings);

}  // namespace corvane
