#include "features/memory/scroll_anchors.h"

#include <fmt/format.h>

#include <algorithm>
#include <functional>
#include <stdexcept>
#include <tuple>
#include <utility>

#include "base/text_utils.h"
#include "settings/lenient_values.h"

namespace corvane {
namespace {

std::optional<int> read_int(const ConfigMapping& entry, std::string_view key) {
  const ConfigValue* value = entry.find(key);
  return value ? corvane::read_int(*value) : std::nullopt;
}

// The entries under `key` that are mappings.
std::vector<ConfigMapping> read_entries(const ConfigMapping& profile, std::string_view key) {
  std::vector<ConfigMapping> entries;
  const ConfigValue* value = profile.find(key);
  if (!value) return entries;
  if (const auto* items = value->as<ConfigSequence>()) {
    for (const ConfigValue& item : *items) {
      if (const auto* entry = item.as<ConfigMapping>()) entries.push_back(*entry);
    }
  } else if (!value->as<std::string>() && read_real(*value).value_or(0) != 0) {
    throw std::invalid_argument(fmt::format("scroll anchor profile: {} is no list", key));
  }
  return entries;
}

bool read_relative_to_window(const ConfigMapping& entry) {
  const ConfigValue* value = entry.find("relative_to_window");
  return !value || read_switch(*value);
}

// 0 when no task's name begins so.
int find_task_index_by_prefix(std::span<const OneClickMemoryTask> tasks, std::string_view prefix) {
  const auto found = std::ranges::find_if(
      tasks, [prefix](const OneClickMemoryTask& task) { return trim(task.name).starts_with(prefix); });
  return found == tasks.end() ? 0 : found->index;
}

}  // namespace

ScrollAnchorProfile load_scroll_anchor_profile(const ConfigMapping& profiles,
                                               std::string_view profile_label) {
  ScrollAnchorProfile result;
  const std::string label = trim(profile_label);
  const ConfigValue* value = label.empty() ? nullptr : profiles.find(label);
  const ConfigMapping* profile = value ? value->as<ConfigMapping>() : nullptr;
  if (!profile) return result;

  for (const ConfigMapping& entry : read_entries(*profile, "anchors")) {
    const auto id = read_int(entry, "id");
    const auto x = read_int(entry, "x");
    const auto y = read_int(entry, "y");
    if (!id || *id <= 0 || !x || !y) continue;
    result.anchors.insert_or_assign(*id, ScrollAnchor{*id, *x, *y, read_relative_to_window(entry)});
  }
  for (const ConfigMapping& entry : read_entries(*profile, "segments")) {
    const auto start = read_int(entry, "start_index");
    const auto end = read_int(entry, "end_index");
    const auto anchor = read_int(entry, "anchor_id");
    if (start && end && anchor) result.segments.push_back({*start, *end, *anchor});
  }
  std::ranges::sort(result.segments, {}, [](const ScrollSegment& segment) {
    return std::tuple(segment.start_index, segment.end_index, segment.anchor_id);
  });
  return result;
}

ScrollAnchorProfile build_default_scroll_anchor_profile(std::string_view profile_label,
                                                        std::span<const OneClickMemoryTask> tasks) {
  const std::string label = trim(profile_label);
  const int last = static_cast<int>(tasks.size());
  if (label == "通用") {
    const int first = find_task_index_by_prefix(tasks, "奇岩-倉庫管理員");
    if (first > 0) return {{{1, {1, 376, 459, true}}}, {{first, last, 1}}};
  } else if (label == "妖精") {
    const int first = find_task_index_by_prefix(tasks, "話島-東邊獵場");
    const int second = find_task_index_by_prefix(tasks, "奇岩-神女");
    if (first > 0 && second > first) {
      return {{{1, {1, 381, 275, true}}, {2, {2, 379, 454, true}}},
              {{first, second - 1, 1}, {second, last, 2}}};
    }
  }
  return {};
}

std::optional<std::string> validate_scroll_anchor_segments(const ScrollAnchorProfile& profile,
                                                           int tasks_count) {
  int position = 0;
  int previous_end = 0;
  for (const auto& [start, end, anchor_id] : profile.segments) {
    ++position;
    if (start <= 0 || end <= 0 || start > end) {
      return fmt::format("第 {} 段索引格式錯誤（start={}, end={}）", position, start, end);
    }
    if (end > tasks_count) {
      return fmt::format("第 {} 段索引超出任務數（end={}, total={}）", position, end, tasks_count);
    }
    if (!profile.anchors.contains(anchor_id)) {
      return fmt::format("第 {} 段 anchor_id={} 未定義", position, anchor_id);
    }
    if (start <= previous_end) {
      return fmt::format("第 {} 段與前一段重疊（start={}, prev_end={}）", position, start, previous_end);
    }
    previous_end = end;
  }
  return std::nullopt;
}

std::optional<ScrollAnchor> resolve_anchor_for_task(const ScrollAnchorProfile& profile, int task_index) {
  for (const ScrollSegment& segment : profile.segments) {
    if (task_index < segment.start_index || task_index > segment.end_index) continue;
    const auto anchor = profile.anchors.find(segment.anchor_id);
    if (anchor == profile.anchors.end()) return std::nullopt;
    return anchor->second;
  }
  return std::nullopt;
}

std::optional<int> first_index_without_anchor(const ScrollAnchorProfile& profile,
                                              std::span<const OneClickMemoryTask> tasks) {
  // Down the list, entries lie lower and lower until it has to be scrolled.
  const auto scrolled = std::ranges::adjacent_find(tasks, std::ranges::greater(), &OneClickMemoryTask::y);
  const auto missing = std::find_if(
      scrolled == tasks.end() ? scrolled : scrolled + 1, tasks.end(),
      [&profile](const OneClickMemoryTask& task) { return !resolve_anchor_for_task(profile, task.index); });
  return missing == tasks.end() ? std::nullopt : std::optional(missing->index);
}

}  // namespace corvane
