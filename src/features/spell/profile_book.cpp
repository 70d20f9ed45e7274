#include "features/spell/profile_book.h"

#include <fmt/format.h>

#include <algorithm>
#include <optional>
#include <utility>

#include "base/text_utils.h"

namespace corvane {
namespace {

constexpr std::string_view DEFAULT_PROFILE_NAME = "預設";

// None: the player typed something, but no step.
std::optional<CastSequence> typed_sequence(std::string_view keys) {
  if (trim(keys).empty()) return default_cast_sequence();
  CastSequence steps = parse_cast_sequence(keys);
  return steps.empty() ? std::nullopt : std::optional(std::move(steps));
}

}  // namespace

ProfileBook::ProfileBook(std::vector<SpellProfile> profiles, std::string_view active_name,
                         CastSequence fallback) {
  for (SpellProfile& profile : profiles) {
    profile.name = trim(profile.name);
    if (!profile.name.empty() && find(profile.name) == profiles_.end()) {
      profiles_.push_back(std::move(profile));
    }
  }
  if (profiles_.empty()) profiles_.push_back({std::string(DEFAULT_PROFILE_NAME), std::move(fallback)});
  active_name_ = profiles_.front().name;
  activate(active_name);
}

std::vector<SpellProfile>::iterator ProfileBook::find(std::string_view name) {
  return std::ranges::find(profiles_, trim(name), &SpellProfile::name);
}

const SpellProfile& ProfileBook::active() const {
  return *std::ranges::find(profiles_, active_name_, &SpellProfile::name);
}

void ProfileBook::activate(std::string_view name) {
  if (const auto profile = find(name); profile != profiles_.end()) active_name_ = profile->name;
}

ProfileEdit ProfileBook::add(std::string_view name, std::string_view keys) {
  const std::string new_name = trim(name);
  if (new_name.empty()) return {false, "新增失敗：方案名稱不可空白"};
  if (find(new_name) != profiles_.end()) {
    return {false, fmt::format("新增失敗：方案「{}」已存在", new_name)};
  }
  auto steps = typed_sequence(keys);
  if (!steps) return {false, "新增失敗：按鍵順序無效"};
  profiles_.push_back({new_name, std::move(*steps)});
  active_name_ = new_name;
  return {true, fmt::format("已新增施法方案：{}", new_name)};
}

ProfileEdit ProfileBook::change(std::string_view name, std::string_view new_name, std::string_view keys) {
  const auto profile = find(name);
  if (profile == profiles_.end()) return {false, "更新失敗：請先選擇施法方案"};
  SpellProfile changed{trim(new_name), {}};
  if (changed.name.empty()) changed.name = profile->name;
  const bool renamed = changed.name != profile->name;
  if (renamed && find(changed.name) != profiles_.end()) {
    return {false, fmt::format("更新失敗：方案「{}」已存在", changed.name)};
  }
  auto steps = typed_sequence(keys);
  if (!steps) return {false, "更新失敗：按鍵順序無效"};
  changed.steps = std::move(*steps);

  if (active_name_ == profile->name) active_name_ = changed.name;
  const std::string text = fmt::format("已更新施法方案：{}", changed.name);
  *profile = std::move(changed);
  if (renamed) std::rotate(profile, profile + 1, profiles_.end());  // under its new name, it goes last
  return {true, text};
}

ProfileEdit ProfileBook::remove(std::string_view name) {
  const std::string old_name = trim(name);
  if (old_name.empty()) return {false, "刪除失敗：請先選擇施法方案"};
  const auto profile = find(old_name);
  if (profile == profiles_.end()) return {false, fmt::format("刪除失敗：找不到方案「{}」", old_name)};
  profiles_.erase(profile);
  *this = ProfileBook(std::move(profiles_));  // the first one is active now
  return {true, fmt::format("已刪除施法方案：{}", old_name)};
}

}  // namespace corvane
