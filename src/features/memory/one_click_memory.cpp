#include "features/memory/one_click_memory.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "features/memory/location_tasks.h"
#include "features/memory/profiles.h"
#include "features/ready_sender.h"
#include "game/fixed_point_click.h"
#include "log/logger.h"
#include "settings/lenient_values.h"

namespace corvane {
namespace {

constexpr std::string_view ACTIVE_PROFILE_KEY = "one_click_memory.active_profile";
constexpr const char* RUN_FAILED = "一鍵記憶失敗：執行異常";

// The status first: freeing the card turns an "執行中" that still stands there into "待命".
void finish(OneClickCard& card, const std::string& status) {
  card.update_one_click_status(status);
  card.set_one_click_memory_running(false);
}

}  // namespace

OneClickMemory::OneClickMemory(ConfigManager& settings, InputRuntime& runtime, FeatureGuard& guard,
                               GameDesktop desktop, ChatSendSettings chat, OneClickTiming timing,
                               OneClickCard& card, RememberCard& remember_card, Confirm confirm,
                               PostToUi post)
    : settings_(settings),
      runtime_(runtime),
      guard_(guard),
      desktop_(std::move(desktop)),
      chat_(chat),
      card_(card),
      remember_card_(remember_card),
      confirm_(std::move(confirm)),
      timing_(timing),
      worker_("remember-location-one-click-memory", std::move(post)) {
  guard_.watch(Feature::OneClickMemory, worker_);
}

void OneClickMemory::show_active_profile() {
  card_.update_one_click_status(show_profile(read_text(settings_.get(ACTIVE_PROFILE_KEY, ConfigValue()))));
}

void OneClickMemory::on_ui_load_one_click_points(std::string_view profile_label) {
  std::string status = show_profile(profile_label);
  if (!settings_.store({{std::string(ACTIVE_PROFILE_KEY), profile_label_}})) status += "（僅本次有效）";
  card_.update_one_click_status(status);
}

std::string OneClickMemory::show_profile(std::string_view label) {
  const auto* profile = get_profile_definition(label);
  if (!profile) profile = get_profile_definition(DEFAULT_ACTIVE_PROFILE);
  profile_label_ = profile->label;
  ProfileTasks loaded = load_one_click_profile_tasks(*profile);
  tasks_ = std::move(loaded.tasks);

  std::vector<std::string> labels;
  for (const auto& definition : profile_definitions()) labels.push_back(definition.label);
  card_.set_one_click_profile_options(std::move(labels), profile_label_);
  card_.set_one_click_points_options(build_one_click_start_options(tasks_), profile_label_);
  card_.update_one_click_progress(0, static_cast<int>(tasks_.size()), "-", "");
  try {
    const std::string missing = missing_anchors(scroll_profile(), tasks_);
    return missing.empty() ? loaded.status : fmt::format("{}；{}", loaded.status, missing);
  } catch (const std::invalid_argument&) {
    return loaded.status;  // unreadable anchors keep a run from starting
  }
}

void OneClickMemory::on_ui_start_one_click_memory(const OneClickStart& start) {
  if (worker_.running()) return card_.update_one_click_status("執行中");
  if (tasks_.empty()) {
    return finish(card_, profile_label_ == DEFAULT_ACTIVE_PROFILE
                             ? "啟動失敗：座標為空"
                             : fmt::format("啟動失敗：「{}」目前沒有資料", profile_label_));
  }
  const int total = static_cast<int>(tasks_.size());
  if (start.start_index < 1 || start.start_index > total) return finish(card_, "啟動失敗：起始筆超出範圍");
  auto chosen = plan_one_click_execution_tasks(tasks_, start.start_index, start.selected_indices);
  ScrollAnchorProfile scroll = scroll_profile();
  // Asked twice: while the question stands open, hotkeys may start other features, and the sender may die.
  if (!admit() || !confirm_scroll_hotkey(missing_anchors(scroll, chosen))) return;
  const auto sender = admit();
  if (!sender) return;

  if (const auto error = validate_scroll_anchor_segments(scroll, total)) {
    return finish(card_, fmt::format("啟動失敗：滾動區段設定錯誤（{}）", *error));
  }
  OneClickRunPlan plan{.tasks = std::move(chosen),
                       .total = total,
                       .scroll = std::move(scroll),
                       .chat = chat_,
                       .click = read_fixed_point_click_timing(settings_)};
  card_.update_one_click_status("執行中");  // again: a rebuilt sender has reported "待命" meanwhile
  worker_.start(
      [this, plan = std::move(plan), sender](const std::stop_token& stop) -> Worker::EndReport {
        std::string status = RUN_FAILED;
        try {
          OneClickRun run(
              plan, *sender, desktop_, [this] { return timing(); }, card_);
          status = one_click_run_status(run.run(stop), sender->backend_label());
        } catch (...) {
          logging::root.exception("一鍵記憶執行失敗");
        }
        return [&card = card_, status] { finish(card, status); };
      },
      [&card = card_] { finish(card, RUN_FAILED); });
}

std::shared_ptr<InputSender> OneClickMemory::admit() {
  if (const auto refusal = guard_.refusal(Feature::OneClickMemory)) {
    finish(card_, std::string(refusal->text));
    return nullptr;
  }
  auto [sender, missing] = ready_sender(runtime_);
  if (!sender) {
    remember_card_.update_remember_command_status(missing);
    finish(card_, missing);
  }
  return sender;
}

bool OneClickMemory::confirm_scroll_hotkey(const std::string& warning) {
  std::string message = "請確認「說話的卷軸」在 F6 快捷鍵上";
  if (!warning.empty())
    message += fmt::format("\n\n注意：{}，會記到別的地點。設定方法請見 README。", warning);
  try {
    if (confirm_({.title = "一鍵記憶熱鍵確認", .message = std::move(message)})) return true;
    finish(card_, "已取消：請先確認「說話的卷軸」在 F6 快捷鍵上");
  } catch (...) {
    logging::root.exception("詢問說話卷軸熱鍵失敗");
    finish(card_, "啟動失敗：無法開啟熱鍵確認視窗");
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

void OneClickMemory::on_ui_stop_one_click_memory() {
  // The run has ended in this very moment: its result is on its way to the card and has to stay there.
  if (!worker_.running()) return;
  // Shown before the run can end, so that it never replaces the result.
  card_.update_one_click_status("停止中");
  worker_.request_stop();
}

bool OneClickMemory::on_ui_change_interval(const ConfigValue& interval_ms) {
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
