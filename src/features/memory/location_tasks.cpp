#include "features/memory/location_tasks.h"

#include <fmt/format.h>
#include <unicode/uchar.h>

#include <algorithm>
#include <iterator>
#include <stdexcept>
#include <utility>

#include "base/paths.h"
#include "base/text_utils.h"
#include "features/memory/color_rules.h"
#include "platform/safe_file.h"
#include "settings/lenient_values.h"

namespace corvane {
namespace {

void append_task(std::vector<OneClickMemoryTask>& tasks, std::string name, int x, int y, bool relative) {
  const auto action =
      is_one_click_scroll_only_task(name) ? OneClickAction::ClickOnly : OneClickAction::Remember;
  tasks.push_back({.index = static_cast<int>(tasks.size()) + 1,
                   .name = std::move(name),
                   .x = x,
                   .y = y,
                   .relative_to_window = relative,
                   .action = action});
}

std::string read_utf8_file(const std::string& path) {
  const std::string text = platform::read_file(path);
  if (from_code_points(to_code_points(text)) != text) throw std::runtime_error("檔案不是 UTF-8 編碼");
  return std::string(without_byte_order_mark(text));
}

// Lines end as any system ends them.
std::vector<std::string> split_lines(std::string text) {
  for (std::size_t at = 0; (at = text.find('\r', at)) != std::string::npos;) {
    if (text.compare(at, 2, "\r\n") == 0) {
      text.erase(at, 1);
    } else {
      text[at] = '\n';
    }
  }
  return split(text, '\n');
}

}  // namespace

bool is_one_click_scroll_only_task(std::string_view name) {
  std::u32string characters = to_code_points(name);
  std::erase_if(characters, is_white_space);
  if (characters.empty()) return false;
  const std::string compact = from_code_points(characters);
  const auto contains = [](const std::string& text, std::string_view word) {
    return text.find(word) != std::string::npos;
  };
  const bool has_scroll_word = contains(compact, "滾動") || contains(to_lower(compact), "scroll");
  const bool has_marker = contains(compact, "卷軸") || contains(compact, "最下") ||
                          u_isdigit(static_cast<UChar32>(characters.back()));
  return has_scroll_word && has_marker;
}

std::vector<OneClickMemoryTask> load_one_click_tasks_from_embedded(std::string_view profile_label) {
  std::vector<OneClickMemoryTask> tasks;
  for (const auto& [name, x, y] : get_profile_points(profile_label)) {
    append_task(tasks, std::string(name), x, y, true);
  }
  return tasks;
}

std::optional<std::vector<OneClickMemoryTask>> load_one_click_tasks_from_file(const std::string& path) {
  const std::string file_path = trim(path);
  if (file_path.empty()) throw std::invalid_argument("座標檔路徑為空");
  if (!is_file(file_path)) return std::nullopt;

  std::vector<OneClickMemoryTask> tasks;
  int line_number = 0;
  for (const std::string& raw_line : split_lines(read_utf8_file(file_path))) {
    ++line_number;
    const auto fail = [line_number](std::string_view reason) {
      throw std::invalid_argument(fmt::format("第 {} 行格式錯誤：{}", line_number, reason));
    };
    const std::string line = trim(raw_line);
    if (line.empty() || line.starts_with('#')) continue;

    const std::vector<std::string> columns = split(line, '\t');
    if (columns.size() < 4) fail("欄位不足");
    std::string name = normalize_one_click_location_name(columns[0]);
    if (name.empty()) fail("名稱不可空白");
    const auto x = read_int(columns[1]);
    const auto y = read_int(columns[2]);
    if (!x || !y) fail("座標需為整數");
    const std::string mode = to_lower(trim(columns[3]));
    if (mode != "relative" && mode != "absolute") fail("mode 需為 relative 或 absolute");
    append_task(tasks, std::move(name), *x, *y, mode == "relative");
  }
  return tasks;
}

ProfileTasks load_one_click_profile_tasks(const OneClickProfileDefinition& profile) {
  const std::string& label = profile.label;
  if (profile.source == ProfileSource::Embedded) {
    auto tasks = load_one_click_tasks_from_embedded(label);
    if (tasks.empty()) return {{}, danger(fmt::format("載入失敗：「{}」內建座標為空", label))};
    const auto count = tasks.size();
    return {std::move(tasks), info(fmt::format("已載入「{}」內建座標 {} 筆", label, count))};
  }
  try {
    auto tasks = load_one_click_tasks_from_file(profile.file_path);
    if (!tasks || tasks->empty()) return {{}, info(fmt::format("「{}」目前沒有資料", label))};
    const auto count = tasks->size();
    return {*std::move(tasks), info(fmt::format("已載入「{}」座標 {} 筆", label, count))};
  } catch (const std::exception& error) {
    return {{}, danger(fmt::format("載入失敗：「{}」座標檔錯誤（{}）", label, error.what()))};
  }
}

std::vector<std::string> build_one_click_start_options(std::span<const OneClickMemoryTask> tasks) {
  std::vector<std::string> options;
  for (const OneClickMemoryTask& task : tasks)
    options.push_back(fmt::format("{:03} {}", task.index, task.name));
  return options;
}

std::vector<OneClickMemoryTask> plan_one_click_execution_tasks(std::span<const OneClickMemoryTask> tasks,
                                                               int start_index,
                                                               const std::set<int>& selected_indices) {
  std::vector<OneClickMemoryTask> plan;
  std::ranges::copy_if(tasks, std::back_inserter(plan), [&](const OneClickMemoryTask& task) {
    return task.index >= start_index && (selected_indices.empty() || selected_indices.contains(task.index));
  });
  return plan;
}

}  // namespace corvane
