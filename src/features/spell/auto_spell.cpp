#include "features/spell/auto_spell.h"

#include <fmt/format.h>

#include <optional>
#include <utility>
#include <variant>
#include <vector>

#include "base/timed_wait.h"
#include "features/spell/cast_run.h"
#include "features/spell/haste_run.h"
#include "features/spell/spell_settings.h"

namespace corvane {

AutoSpell::AutoSpell(const FeatureServices& services, SpellCard& card)
    : services_(services),
      card_(card),
      book_(read_profile_book(services.settings)),
      run_(services,
           {.feature = Feature::AutoSpell,
            .thread_name = "remember-location-auto-spell",
            .failure = danger("自動施法失敗：執行異常")},
           card) {
  card_.bind({
      .choose_profile =
          [this](const std::string& name) {
            book_.activate(name);
            finish_edit({true, fmt::format("已切換施法方案：{}", book_.active().name)});
          },
      .add_profile = [this](const std::string& name,
                            const std::string& keys) { finish_edit(book_.add(name, keys)); },
      .save_profile = [this](const std::string& chosen, const std::string& name,
                             const std::string& keys) { finish_edit(book_.change(chosen, name, keys)); },
      .delete_profile = [this](const std::string& chosen) { finish_edit(book_.remove(chosen)); },
      .cast = [this] { cast(); },
      .stop = [this] { run_.stop(warning("取消施法中")); },
  });
  show_profiles();
}

void AutoSpell::cast() {
  const auto read = read_spell_settings(services_.settings);
  if (const auto* unreadable = std::get_if<UnreadableSetting>(&read)) {
    return run_.refuse(danger(fmt::format("啟動失敗：設定值 {} 不是整數", unreadable->key)));
  }
  const auto& settings = std::get<SpellSettings>(read);
  const SpellProfile& profile = book_.active();
  std::optional<HastePlan> haste;
  if (const auto bonus = haste_mana_bonus(profile.name)) {
    HasteRules rules = settings.haste;
    rules.mana_per_tick += *bonus;
    haste = plan_haste(rules);
    if (!haste->reaches_target) return run_.refuse(danger("加速累積失敗：無法建立施法計畫"));
  }

  const bool started = run_.start(
      warning(fmt::format("自動施法中：{}（隨機間隔 {:.2f}~{:.2f}s）", profile.name,
                          settings.cast.pause_sec.low, settings.cast.pause_sec.high)),
      [this, steps = profile.steps, timing = settings.cast, haste](const RunStop& stop, const auto&) {
        CastRun run(steps, timing, services_.game, [this] { return services_.readiness.sender(); });
        if (haste) {
          run.be_patient([this](std::string_view obstacle) {
            card_.show({info(fmt::format("累積加速中：{}", obstacle)), true});
          });
        }
        const auto cast_once = [&run](const std::stop_token& token) { return run.cast(token); };
        const SpellResult result =
            haste ? accumulate_haste(
                        *haste,
                        {.cast = cast_once,
                         .show_progress =
                             [this](std::string text) {
                               card_.show({info(std::move(text)), true});
                             },
                         .wait = [](const auto& token, auto time) { return wait_for(token, time); }},
                        stop.token())
                  : cast_once(stop.token());
        if (result.end == SpellEnd::Stopped) return warning(stop.status());
        return result.end == SpellEnd::Done ? success(result.text) : danger(result.text);
      });
  // Older versions read the active steps alone, which a player may have changed by hand meanwhile.
  if (started) static_cast<void>(store_profile_book(services_.settings, book_));
}

void AutoSpell::finish_edit(const ProfileEdit& edit) {
  if (!edit.done) return run_.refuse(danger(edit.text));  // what the player typed stays
  const bool stored = store_profile_book(services_.settings, book_);
  show_profiles();
  card_.show({info(edit.text + (stored ? "" : "（僅本次有效）"))});
}

void AutoSpell::show_profiles() {
  std::vector<std::string> names;
  for (const SpellProfile& profile : book_.profiles()) names.push_back(profile.name);
  card_.show_profiles(std::move(names), book_.active().name, join_cast_steps(book_.active().steps, " "));
}

}  // namespace corvane
