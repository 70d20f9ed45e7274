#pragma once

#include <fmt/format.h>

#include "features/memory/one_click_card.h"
#include "features/memory/remember_card.h"
#include "tests/support/recording_card.h"

namespace corvane {

class RecordingOneClickCard final : public RecordingCard<OneClickCard> {
 public:
  std::string profile;  // the one that is shown as chosen
  std::vector<std::string> progress() const {
    std::lock_guard lock(mutex_);
    return progress_;
  }

  void show_profiles(std::vector<std::string>, std::string selected) override {
    profile = std::move(selected);
  }
  void show_points(std::vector<std::string>, std::string) override {}
  void show_progress(int current, int total, std::string name, std::string stage) override {
    std::lock_guard lock(mutex_);
    progress_.push_back(fmt::format("{}/{} {} {}", current, total, name, stage));
  }

 private:
  std::vector<std::string> progress_;
};

class RecordingSpeedCard final : public OneClickSpeedCard {
 public:
  Actions actions;
  int interval_ms = 0;

  void bind(Actions bound) override { actions = std::move(bound); }
  void show_interval(int shown) override { interval_ms = shown; }
};

}  // namespace corvane
