#pragma once

#include <gtest/gtest.h>

#include <atomic>
#include <functional>
#include <limits>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <utility>
#include <vector>

#include "screen/reader/screen_reader.h"

// A text reader without libraries: engines that answer as a test says, pictures that are a few pixels, and a
// clock that goes on by itself.
namespace corvane {

// Reads "7" where the first pixel has the value 7, and nothing on black.
class ScriptedEngine final : public TextEngine {
 public:
  using Read = std::function<std::vector<OcrLine>(const Picture&, const std::stop_token&)>;
  explicit ScriptedEngine(Read read = {}) : read_(std::move(read)) {}

  std::vector<OcrLine> read(const Picture& picture, std::stop_token stop) override {
    EXPECT_FALSE(busy_.exchange(true)) << "two threads use one engine";
    struct Done {
      std::atomic<bool>& busy;
      ~Done() { busy = false; }
    } done{busy_};
    return read_ ? read_(picture, stop) : first_pixel(picture, 0.9);
  }

  static std::vector<OcrLine> first_pixel(const Picture& picture, double score) {
    const int value = *picture.at(0, 0);
    if (value == 0) return {};
    return {{std::to_string(value), score, {0, 0, double(picture.width()), double(picture.height())}, {}}};
  }

 private:
  Read read_;
  std::atomic<bool> busy_ = false;
};

inline const Vision& scripted_vision() {
  static const Vision vision = [] {
    Vision made{};
    made.shrink = [](const Picture& frame, int) { return frame; };
    made.make_variants = [](const Picture& frame, const VariantOptions& options) {
      return std::vector<Picture>(options.max_variants > 1 ? 2 : 1, frame);
    };
    made.change_probe = [](const Picture& frame) { return frame; };
    made.change_score = [](const Picture& now, const Picture& before) {
      return before.empty() ? std::numeric_limits<double>::infinity() : now == before ? 0.0 : 9.0;
    };
    made.detect_motion = [](const Picture& before, const Picture& now, const MotionOptions&) {
      Motion motion{now, {}};
      if (!before.empty() && !(before == now)) motion.moved = {{0, 0, 9, 9}};
      return motion;
    };
    return made;
  }();
  return vision;
}

class RecordingDisplay final : public ReaderDisplay {
 public:
  struct Shown {
    std::vector<std::string> statuses, texts;
    std::string perf, ui, battle, ui_subregions;
  };
  Shown shown() const {
    std::lock_guard lock(mutex_);
    return shown_;
  }
  void forget() {
    std::lock_guard lock(mutex_);
    shown_ = {};
  }

  void show_status(std::string text) override {
    std::lock_guard lock(mutex_);
    shown_.statuses.push_back(std::move(text));
  }
  void show_times(std::string text) override {
    std::lock_guard lock(mutex_);
    shown_.perf = std::move(text);
  }
  void show_text(std::string text) override {
    std::lock_guard lock(mutex_);
    shown_.texts.push_back(std::move(text));
  }
  void show_region_texts(RegionTexts texts, std::string ui_subregions) override {
    std::lock_guard lock(mutex_);
    shown_.ui = std::move(texts.ui);
    shown_.battle = std::move(texts.battle);
    shown_.ui_subregions = std::move(ui_subregions);
  }

 private:
  mutable std::mutex mutex_;
  Shown shown_;
};

}  // namespace corvane
