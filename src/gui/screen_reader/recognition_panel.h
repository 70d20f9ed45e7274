#pragma once

#include <QGroupBox>
#include <QLineEdit>
#include <functional>
#include <string>
#include <utility>

#include "features/status_card.h"
#include "gui/widgets.h"

namespace corvane {

// "文字辨識": tries the text engine on a part of the screen, once or over and over. The panel does no
// reading; an action that nobody has bound does nothing.
class RecognitionPanel : public QGroupBox, public StatusCard {
 public:
  struct Actions {
    std::function<void()> mark_area;
    std::function<void()> test;
    std::function<void(double interval_sec)> start;
    std::function<void()> stop;
  };
  // `tell` shows failures of the first two actions where the screen reader's status stands.
  explicit RecognitionPanel(std::function<void(std::string)> tell);

  void bind(Actions actions) { actions_ = std::move(actions); }
  void show(CardState state) override;
  using QGroupBox::show;
  void show_text(std::string text);      // the latest one
  void show_area_status(Status status);  // of marking and testing

 private:
  void start();
  void stop();
  void apply(const CardState& state);

  Actions actions_;
  StatusLine* area_status_;
  QLineEdit* interval_;
  QPushButton* start_;
  QPushButton* stop_;
  StatusLine* status_;
  QLabel* text_;
};

}  // namespace corvane
