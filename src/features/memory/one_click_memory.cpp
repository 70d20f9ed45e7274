#include "features/memory/one_click_memory.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "features/memory/location_tasks.h"
#include "features/memory/one_click_run.h"
#include "features/memory/profiles.h"
#include "game/fixed_point_click.h"
#include "log/logger.h"
#include "settings/lenient_values.h"

namespace corvane {
namespace {

constexpr std::string_view ACTIVE_PROFILE_KEY = "one_click_memory.active_profile";

}  // namespace

OneClickMemory::OneClickMemory(const FeatureServices& services, OneClickCard& card,
                               OneClickSpeedCard& speed_card)
    : settings_(services.settings),
      window_(services.window),
      game_(services.game),
      chat_(services.chat),
      card_(card),
      timing_(read_one_click_timing(settings_)),
      run_(services,
           {.feature = Feature::OneClickMemory,
            .thread_name = "remember-location-one-click-memory",
            .failure = danger("一鍵記憶失敗：執行異常")},
           card) {
  card.bind({.load_points = [this](const std::string& label) { load_points(label); },
             .start = [this](const OneClickStart& chosen) { start(chosen); },
             .stop = [this] { stop(); }});
  speed_card.bind({.set_interval = [this](const ConfigValue& interval) { return set_interval(interval); }});
  speed_card.show_interval(static_cast<int>(timing_.step_delay.count()));
  card.show({show_profile(read_text(settings_.get(ACTIVE_PROFILE_KEY, ConfigValue())))});
}

void OneClickMemory::load_points(std::string_view profile_label) {
  Status status = show_profile(profile_label);
  if (!settings_.store({{std::string(ACTIVE_PROFILE_KEY), profile_label_}})) status.text += "（僅本次有效）";
  card_.show({std::move(status), run_.running()});
}

Status OneClickMemory::show_profile(std::string_view label) {
  const auto* profile = get_profile_definition(label);
  if (!profile) profile = get_profile_definition(DEFAULT_ACTIVE_PROFILE);
  profile_label_ = profile->label;
  ProfileTasks loaded = load_one_click_profile_tasks(*profile);
  tasks_ = std::move(loaded.tasks);

  std::vector<std::string> labels;
  for (const auto& definition : profile_definitions()) labels.push_back(definition.label);
  card_.show_profiles(std::move(labels), profile_label_);
  card_.show_points(build_one_click_start_options(tasks_), profile_label_);
  card_.show_progress(0, static_cast<int>(tasks_.size()), "-", "");
  try {
    const std::string missing = missing_anchors(scroll_profile(), tasks_);
    if (!missing.empty()) loaded.status.text += "；" + missing;
  } catch (const std::invalid_argument&) {
    // Unreadable anchors keep a run from starting.
  }
  return loaded.status;
}

void OneClickMemory::start(const OneClickStart& start) {
  if (tasks_.empty()) {
    return run_.refuse(danger(profile_label_ == DEFAULT_ACTIVE_PROFILE
                                  ? "啟動失敗：座標為空"
                                  : fmt::format("啟動失敗：「{}」目前沒有資料", profile_label_)));
  }
  const int total = static_cast<int>(tasks_.size());
  if (start.start_index < 1 || start.start_index > total)
    return run_.refuse(danger("啟動失敗：起始筆超出範圍"));
  auto chosen = plan_one_click_execution_tasks(tasks_, start.start_index, start.selected_indices);
  ScrollAnchorProfile scroll = scroll_profile();
  if (const auto error = validate_scroll_anchor_segments(scroll, total)) {
    return run_.refuse(danger(fmt::format("啟動失敗：滾動區段設定錯誤（{}）", *error)));
  }
  // The start asks again: while the question stands open, hotkeys may start other features, and the sender
  // may die.
  if (!run_.may_start() || !confirm_scroll_hotkey(missing_anchors(scroll, chosen))) return;
  OneClickRunPlan plan{.tasks = std::move(chosen),
                       .total = total,
                       .scroll = std::move(scroll),
                       .chat = chat_,
                       .click = read_fixed_point_click_timing(settings_)};
  run_.start(warning("執行中"),
             [this, plan = std::move(plan)](const RunStop& stop, const std::shared_ptr<InputSender>& sender) {
               OneClickRun run(
                   plan, *sender, game_, [this] { return timing(); }, card_);
               return run.run(stop);
             });
}

bool OneClickMemory::confirm_scroll_hotkey(const std::string& warning) {
  std::string message = "請確認「說話的卷軸」在 F6 快捷鍵上";
  if (!warning.empty())
    message += fmt::format("\n\n注意：{}，會記到別的地點。設定方法請見 README。", warning);
  try {
    if (window_.confirm({.title = "一鍵記憶熱鍵確認", .message = std::move(message)})) return true;
    run_.refuse(info("已取消：請先確認「說話的卷軸」在 F6 快捷鍵上"));
  } catch (...) {
    logging::root.exception("詢問說話卷軸熱鍵失敗");
    run_.refuse(danger("啟動失敗：無法開啟熱鍵確認視窗"));
  }
  return false;
}

ScrollAnchorProfile OneClickMemory::scroll_profile() const {
  ScrollAnchorProfile configured = load_scroll_anchor_profile(
      settings_.get_section("one_click_memory.scroll_anchor_profiles"), profile_label_);
  if (configured.usable()) return configured;
  ScrollAnchorProfile built_in = build_default_scroll_anchor_profile(profile_label_, tasks_);
  return built_in.usable() ? built_in : configured;
}

std::string OneClickMemory::missing_anchors(const ScrollAnchorProfile& scroll,
                                            std::span<const OneClickMemoryTask> chosen) const {
  const auto first = first_index_without_anchor(scroll, tasks_);
  const bool matters = first && std::ranges::any_of(chosen, [&](const OneClickMemoryTask& task) {
                         return task.index >= *first && !resolve_anchor_for_task(scroll, task.index);
                       });
  return matters ? fmt::format("第 {} 筆起須先滾動清單，但尚未設定滾動錨點", *first) : "";
}

void OneClickMemory::stop() {
  run_.stop(warning("停止中"));
}

bool OneClickMemory::set_interval(const ConfigValue& interval_ms) {
  const std::int64_t interval = normalize_whole(interval_ms, 1000, ONE_CLICK_INTERVAL_MS);
  {
    std::lock_guard lock(timing_mutex_);
    timing_.step_delay = timing_.click_to_remember_delay = std::chrono::milliseconds(interval);
  }
  const bool stored = settings_.store({{"one_click_memory.step_delay_ms", interval},
                                       {"one_click_memory.click_before_remember_delay_ms", interval}});
  logging::root.info(
      "已更新一鍵記憶速度 interval_ms={0} step_delay_ms={0} click_before_remember_delay_ms={0}", interval);
  return stored;
}

OneClickTiming OneClickMemory::timing() const {
  std::lock_guard lock(timing_mutex_);
  return timing_;
}

}  // namespace corvane
