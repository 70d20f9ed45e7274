#include "features/spell/spell_settings.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "settings/lenient_values.h"
#include "settings/number_settings.h"

namespace corvane {
namespace {

constexpr std::string_view PROFILES_KEY = "input.auto_spell_profiles";
constexpr std::string_view ACTIVE_PROFILE_KEY = "input.auto_spell_active_profile";
// The one sequence of older versions. It follows the active profile.
constexpr std::string_view ACTIVE_STEPS_KEY = "input.test_sequence_keys";

constexpr RealRange STEP_DELAY_SEC{0.0, 5.0};

CastSequence read_steps(const ConfigValue& value) {
  CastSequence steps = read_cast_sequence(value);
  return steps.empty() ? default_cast_sequence() : steps;
}

ConfigValue step_words(const CastSequence& steps) {
  ConfigSequence words;
  for (const CastStep step : steps) words.emplace_back(cast_step_word(step));
  return words;
}

}  // namespace

ProfileBook read_profile_book(const ConfigManager& settings) {
  const ConfigValue rows = settings.get(PROFILES_KEY, ConfigValue());
  std::vector<SpellProfile> profiles;
  if (const auto* list = rows.as<ConfigSequence>()) {
    for (const ConfigValue& row : *list) {
      const auto* entries = row.as<ConfigMapping>();
      const ConfigValue* name = entries ? entries->find("name") : nullptr;
      if (!name) continue;
      const ConfigValue* keys = entries->find("keys");
      profiles.push_back({read_entry(*name), read_steps(keys ? *keys : ConfigValue())});
    }
  }
  return ProfileBook(std::move(profiles), read_text(settings.get(ACTIVE_PROFILE_KEY, ConfigValue())),
                     read_steps(settings.get(ACTIVE_STEPS_KEY, ConfigValue())));
}

bool store_profile_book(ConfigManager& settings, const ProfileBook& book) {
  ConfigSequence rows;
  for (const SpellProfile& profile : book.profiles()) {
    rows.emplace_back(ConfigMapping{{"name", profile.name}, {"keys", step_words(profile.steps)}});
  }
  return settings.store({{std::string(PROFILES_KEY), std::move(rows)},
                         {std::string(ACTIVE_PROFILE_KEY), book.active().name},
                         {std::string(ACTIVE_STEPS_KEY), step_words(book.active().steps)}});
}

std::variant<SpellSettings, UnreadableSetting> read_spell_settings(const ConfigManager& settings) {
  std::string unreadable;
  const auto whole = [&](std::string_view key, std::int64_t fallback) {
    const auto value = read_whole(settings.get(key, fallback));
    if (!value && unreadable.empty()) unreadable = key;
    return value.value_or(fallback);
  };
  const CastTiming cast;
  const HasteRules haste;
  const auto key_hold = whole("input.test_sequence_key_hold_ms", cast.key_hold.count());
  const auto wisdom = whole("input.player_wis", 9);
  SpellSettings read;
  read.haste = {
      .target =
          std::chrono::seconds(whole("input.haste_accumulate.target_buff_seconds", haste.target.count())),
      .haste_per_cast = std::chrono::seconds(
          whole("input.haste_accumulate.buff_per_cast_seconds", haste.haste_per_cast.count())),
      .mana_per_cast = whole("input.haste_accumulate.cast_mp_cost", haste.mana_per_cast),
      .mana_per_tick = mana_per_tick(wisdom),
      .tick = std::chrono::seconds(whole("input.haste_accumulate.mp_tick_seconds", haste.tick.count())),
      .mana_at_start = whole("input.haste_accumulate.start_mp", haste.mana_at_start)};
  if (!unreadable.empty()) return UnreadableSetting{unreadable};

  const double delay = real_setting(settings, "input.test_sequence_step_delay_sec", 0.2, STEP_DELAY_SEC);
  read.cast = {
      .key_hold = std::chrono::milliseconds(std::clamp<std::int64_t>(key_hold, 10, UP_TO_AN_HOUR.high)),
      .pause_sec = range_setting(settings, "input.test_sequence_random_delay_min_sec",
                                 "input.test_sequence_random_delay_max_sec", {0.9 * delay, 1.2 * delay},
                                 STEP_DELAY_SEC)};
  return read;
}

}  // namespace corvane
