#include "spare/log/summary_handler.h"

#include <algorithm>
#include <numeric>
#include <span>
#include <string_view>
#include <utility>

namespace corvane::logging {
namespace {

constexpr std::string_view STATE_MACHINE_PREFIXES[] = {
    "喝補血", "需要補血", "搜尋無怪，附近走動點擊", "邊戰鬥邊補血", "平行補血冷卻中",
};
constexpr std::string_view INPUT_SIM_PREFIXES[] = {
    "AHK 左鍵點擊送出", "AHK 按鍵送出", "AHK 連續按鍵送出", "Win32 左鍵點擊送出", "Win32 按鍵送出",
};

bool begins_with_any(std::string_view text, std::span<const std::string_view> prefixes) {
  return std::any_of(prefixes.begin(), prefixes.end(), [&](auto prefix) { return text.starts_with(prefix); });
}

}  // namespace

AiSummaryHandler::AiSummaryHandler(const std::filesystem::path& file, Options options)
    : FileHandler(file, options.handler, options.mode),
      options_(std::move(options)),
      bucket_started_at_(options_.clock()) {}

AiSummaryHandler::~AiSummaryHandler() {
  flush_summary(true);
}

void AiSummaryHandler::emit(const LogRecord& record) {
  const auto keeps = [&](const auto& filter) { return filter->filter(record); };
  if (!std::ranges::all_of(options_.filters, keeps)) return;
  flush_summary(false);
  if (!should_summarize(record)) {
    write_line(record);
    return;
  }
  std::string label = record.logger + ": " + normalize_message(record.message);
  const auto event =
      std::find_if(events_.begin(), events_.end(), [&](const Event& e) { return e.label == label; });
  if (event != events_.end()) {
    ++event->count;
  } else {
    events_.push_back({std::move(label), 1});
  }
}

bool AiSummaryHandler::should_summarize(const LogRecord& record) const {
  if (options_.summarize_predicate) return options_.summarize_predicate(record);
  const std::string_view text = record.message;
  if (record.logger == "src.state_machine") {
    return record.level == INFO && begins_with_any(text, STATE_MACHINE_PREFIXES);
  }
  if (record.logger == "src.input_sim") {
    return (record.level == INFO || record.level == DEBUG) && begins_with_any(text, INPUT_SIM_PREFIXES);
  }
  return record.logger == "src.capture" && record.level == INFO && text.starts_with("找到遊戲視窗");
}

void AiSummaryHandler::flush_summary(bool force) {
  const TimePoint now = options_.clock();
  if (events_.empty()) {
    bucket_started_at_ = now;
    return;
  }
  const Seconds window = now - bucket_started_at_;
  if (!force && window < std::max(options_.flush_interval, Seconds(1.0))) return;

  auto events = std::exchange(events_, {});
  bucket_started_at_ = now;
  std::stable_sort(events.begin(), events.end(),
                   [](const Event& a, const Event& b) { return a.count > b.count; });
  const auto total = std::accumulate(events.begin(), events.end(), std::size_t{0},
                                     [](std::size_t sum, const Event& event) { return sum + event.count; });
  const std::size_t top = std::min(events.size(), std::max<std::size_t>(options_.top_k_events, 1));
  emit_summary_line(fmt::format("[SUM] window={:.1f}s total={} unique={} top={}",
                                std::max(window.count(), 0.0), total, events.size(), top));
  for (std::size_t i = 0; i < top; ++i) {
    emit_summary_line(fmt::format("[SUM] x{} {}", events[i].count, events[i].label));
  }
}

// Straight into the file: no filter stands between the summary and its readers.
void AiSummaryHandler::emit_summary_line(std::string text) {
  write_line({"ai.summary", INFO, std::move(text), {}});
}

}  // namespace corvane::logging
