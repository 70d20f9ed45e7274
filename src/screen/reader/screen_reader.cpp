#include "screen/reader/screen_reader.h"

#include <fmt/format.h>

#include <algorithm>
#include <chrono>
#include <cstddef>
#include <exception>
#include <optional>
#include <string_view>
#include <utility>
#include <vector>

#include "log/logger.h"
#include "screen/reader/calibration.h"
#include "screen/reader/display_texts.h"
#include "screen/reader/region_readings.h"
#include "screen/regions/region_frames.h"

namespace corvane {
namespace {

constexpr const char* STOPPED = "已停止";
constexpr std::size_t LONGEST_CALIBRATION_TEXT = 220;

std::string_view flag_text(bool flag) {
  return flag ? "True" : "False";
}

// A run that can't go on, with what the player should read about it.
struct ReaderFailure {
  std::string status;
};

OpenedTextEngine open_first_engine(const OpenEngine& open) {
  OpenedTextEngine opened = open({});
  if (opened.engine) return opened;
  logging::root.warning("screen_info OCR init failed rapid={}", opened.error);
  throw ReaderFailure{
      fmt::format("讀取失敗：rapidocr 初始化失敗（{}）", describe_engine_failure(opened.error))};
}

DesktopView open_desktop(const ReaderTools& tools, const CaptureSettings& capture) {
  try {
    DesktopView desktop = tools.open_desktop();
    if (capture.desktop_duplication) {
      logging::root.info("讀取畫面資訊：使用 DXcam backend=dxcam (mode={}, target_fps={}, video_mode={})",
                         capture.mode, capture.options.target_fps, flag_text(capture.options.video_mode));
    }
    return desktop;
  } catch (const std::exception&) {
    logging::root.exception("讀取畫面資訊：DXcam 初始化失敗");
    throw ReaderFailure{capture.desktop_duplication
                            ? "讀取失敗：DXcam 初始化失敗（請在 X11 桌面工作階段執行）"
                            : "讀取失敗：缺少可用擷取套件（請在 X11 桌面工作階段執行）"};
  }
}

class ReaderLoop {
 public:
  ReaderLoop(const ReaderSettings& settings, const ReaderTools& tools, const ReaderStart& start,
             ReaderDisplay& display, const std::stop_token& stop)
      : settings_(settings),
        clock_(tools.clock),
        start_(start),
        display_(display),
        stop_(stop),
        first_(open_first_engine(tools.open_engine)),
        game_(settings, open_desktop(tools, settings.capture), clock_.now),
        vote_(settings.vote_readings) {
    make_readers(tools.open_engine);
  }

  void run() {
    while (!stop_.stop_requested()) {
      const auto started = clock_.now();
      const bool complete = read_once();
      const Seconds elapsed = clock_.now() - started;
      const Seconds rest = complete ? std::max(Seconds(0), start_.interval - elapsed) : start_.interval;
      if (!wait_for_next_picture(rest)) return;
    }
  }

 private:
  // Shows meanwhile what the workers read as soon as they have. False when it's time to stop.
  bool wait_for_next_picture(Seconds time) {
    constexpr Seconds LOOK{0.05};
    for (; regions_ && settings_.parallel && time > LOOK; time -= LOOK) {
      if (!clock_.wait(stop_, LOOK)) return false;
      if (regions_->take_in()) show_regions();
    }
    return clock_.wait(stop_, time);
  }

  void make_readers(const OpenEngine& open) {
    FurtherEngines further = make_further_engines(settings_, open, stop_);
    const auto reader = [this](TextEngines own) {
      return RegionReader(std::move(own), *first_.vision, settings_.recognition);
    };
    RegionReader main = reader({std::move(first_.engine), std::move(further.secondary)});
    warm_up(main, settings_, clock_, stop_);
    if (settings_.mode == ReadMode::AllText && settings_.separate_regions) {
      std::optional<RegionReader> battle;
      if (further.battle) battle.emplace(reader(*std::move(further.battle)));
      regions_.emplace(settings_, *first_.vision, clock_.now, std::move(main), std::move(battle));
    } else {
      whole_reader_.emplace(std::move(main));
    }
  }

  // False when there was nothing to read.
  bool read_once() {
    const std::optional<Picture> frame = take_frame();
    if (!frame) return false;
    FrameRegions regions;
    if (regions_) regions = find_regions(*frame, settings_.layout);
    if (start_.calibrating) calibrate(*frame, regions);
    if (settings_.mode == ReadMode::BestLine) return read_best_line(*frame);

    std::string read_text;  // for the text line
    bool has_text = false;
    if (regions_) {
      regions_->take_in();
      regions_->follow(
          *frame, regions, [this] { show_regions(); }, stop_);
      show_regions();
      lines_ = regions_->take_line_count();
      read_text = regions_->texts().regions().ui;
      has_text = !in_sections(regions_->texts().regions()).empty();
    } else {
      read_text = read_whole(*frame);
      has_text = !read_text.empty();
      if (has_text) display_.show_text(cut_preview(read_text, settings_.preview_length));
    }
    show_status(has_text);
    if (start_.calibrating) {
      display_.show_text(calibration_text(calibration_, read_text,
                                          std::min(LONGEST_CALIBRATION_TEXT, settings_.preview_length)));
    }
    return true;
  }

  std::optional<Picture> take_frame() {
    const auto started = clock_.now();
    GameFrame frame;
    try {
      frame = game_.take();
    } catch (const std::exception&) {
      if (!settings_.capture.desktop_duplication) throw;
      logging::root.exception("讀取畫面資訊：DXcam 取圖失敗");
      throw ReaderFailure{"讀取失敗：DXcam 取圖失敗"};
    }
    capture_took_ = clock_.now() - started;
    if (!frame.picture.empty()) return std::move(frame.picture);
    display_.show_status(std::string(frame.why_none));
    return std::nullopt;
  }

  void calibrate(const Picture& frame, const FrameRegions& regions) {
    std::vector<NamedRect> found;
    if (regions.ui) found.push_back({regions.ui->name, regions.ui->rect});
    if (regions.battle) found.push_back({regions.battle->name, regions.battle->rect});
    calibration_ = calibration_lines({frame.width(), frame.height()}, found);
    if (calibration_.empty()) return;
    display_.show_status(fmt::format("執行中（校正模式，{}）", calibration_.front()));
  }

  void show_regions() {
    const ScreenTexts& texts = regions_->texts();
    display_.show_region_texts(or_dashes(texts.regions()), texts.ui_summary());
    if (start_.calibrating || in_sections(texts.regions()).empty()) return;
    display_.show_text(cut_preview(texts.regions().ui, settings_.preview_length));
  }

  std::vector<OcrLine> recognize_whole(const Picture& frame) {
    display_.show_region_texts({"-", "-"}, "-");
    const ScreenRegion whole{"frame",
                             frame,
                             {0, 0, frame.width(), frame.height()},
                             std::nullopt,
                             settings_.whole_picture.max_side,
                             settings_.whole_picture.max_variants};
    return whole_reader_->read(whole, stop_);
  }

  std::string read_whole(const Picture& frame) {
    const std::vector<OcrLine> lines = recognize_whole(frame);
    lines_ = lines.size();
    const std::vector<OcrLine> selected = select_lines(lines, settings_.filter);
    std::string text = join_texts(selected, settings_.joiner);
    const auto& [enabled, min_hits] = settings_.whole_picture_vote;
    return enabled ? vote_.vote(text, mean_score(selected), min_hits) : text;
  }

  bool read_best_line(const Picture& frame) {
    Motion motion = first_.vision->detect_motion(grey_, frame, settings_.motion);
    grey_ = std::move(motion.grey);
    const auto now = clock_.now();
    if (motion.moved.empty()) {
      if (!last_busy_at_ || now - *last_busy_at_ >= settings_.idle_status_gap) {
        display_.show_status("執行中（無動態目標）");
        last_busy_at_ = now;
      }
      return false;
    }
    last_busy_at_ = now;

    const auto best = pick_line(recognize_whole(frame), settings_.keywords, settings_.filter.min_score);
    if (best) display_.show_text(fmt::format("{} ({:.2f})", best->text, best->score));
    display_.show_status(
        fmt::format("執行中（rapidocr, motion={}，{}文字）", motion.moved.size(), best ? "命中" : "未命中"));
    return true;
  }

  void show_status(bool has_text) {
    ReadingTimes times = regions_ ? regions_->times() : ReadingTimes{};
    times.capture_ms = capture_took_.count();
    display_.show_times(describe_times(times));

    const std::string_view separate = flag_text(settings_.separate_regions);
    const std::string ui_mode = settings_.separate_regions && settings_.split_ui
                                    ? fmt::format(", ui_mode={}", UI_SCHEDULE_MODE)
                                    : std::string();
    const std::string motion =
        settings_.battle_needs_motion
            ? fmt::format(", battle_motion={}", regions_ ? regions_->battle_motions() : 0)
            : std::string();
    const std::string status =
        has_text ? fmt::format("執行中（rapidocr, all_text, lines={}, game_only={}, dual={}{}{}）", lines_,
                               flag_text(settings_.only_game_window), separate, ui_mode, motion)
                 : fmt::format("執行中（rapidocr, all_text, dual={}{}，未讀到有效文字）", separate, ui_mode);
    display_.show_status(status + times_suffix(times));
  }

  const ReaderSettings& settings_;
  const ReaderClock clock_;
  const ReaderStart start_;
  ReaderDisplay& display_;
  const std::stop_token stop_;

  OpenedTextEngine first_;
  GameView game_;
  std::optional<RegionReadings> regions_;     // the regions are read, each for itself,
  std::optional<RegionReader> whole_reader_;  // or the picture as a whole

  TextVote vote_;  // of the whole picture's text
  Picture grey_;   // of the picture before, to see what moves
  std::optional<std::chrono::steady_clock::time_point> last_busy_at_;  // or when idleness was last told
  std::vector<std::string> calibration_;
  std::chrono::duration<double, std::milli> capture_took_{0};
  std::size_t lines_ = 0;  // that came in with this picture
};

}  // namespace

ReaderTools reader_tools(const ConfigManager& settings) {
  return {
      [&settings](const RecognitionOverrides& overrides) { return open_text_engine(settings, overrides); },
      [&settings] { return open_desktop_view(settings); }};
}

Status read_screen(const ConfigManager& settings, const ReaderTools& tools, const ReaderStart& start,
                   ReaderDisplay& display, const std::stop_token& stop) {
  try {
    const ReaderSettings own = read_reader_settings(settings, start.calibrating);
    ReaderLoop(own, tools, start, display, stop).run();
    return muted(STOPPED);
  } catch (const ReaderFailure& failure) {
    return danger(failure.status);
  } catch (...) {
    logging::root.exception("讀取畫面資訊執行失敗");
    return danger("讀取失敗：執行期間發生例外");
  }
}

}  // namespace corvane
