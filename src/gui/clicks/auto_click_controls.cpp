#include "gui/clicks/auto_click_controls.h"

#include <QApplication>
#include <algorithm>

#include "gui/guard.h"
#include "gui/typed_interval.h"

namespace corvane {
AutoClickControls::AutoClickControls(QObject* parent) : QObject(parent) {}

QLineEdit* AutoClickControls::make_interval_entry() {
  QLineEdit* entry = make_entry(interval_.toStdString(), 6);
  connect(entry, &QLineEdit::textChanged, this, &AutoClickControls::set_interval);
  entry->setEnabled(!state_.running);
  entries_.push_back(entry);
  return entry;
}

StatusLine* AutoClickControls::make_status_line() {
  return status_lines_.emplace_back(new StatusLine(state_.status));
}

void AutoClickControls::on_running(std::function<void(bool)> listener) {
  listener(state_.running);
  listeners_.push_back(std::move(listener));
}

void AutoClickControls::start() {
  constexpr double SHORTEST = 0.05;
  // In this order, so that no number (NaN) gives the shortest one.
  const double interval_sec = std::max(SHORTEST, read_typed_interval(interval_.toStdString(), 0.2));
  set_interval(to_qt(interval_text(interval_sec)));
  // Out of an entry, where the player's next keys would land; never from another program.
  if (QWidget* window = QApplication::activeWindow()) window->setFocus();
  start(interval_sec);
}

void AutoClickControls::start_as_typed() {
  start(read_typed_interval(interval_.toStdString(), 0.3));
}

void AutoClickControls::start(double interval_sec) {
  if (!actions_.start) return apply({danger("左鍵連點：未綁定 callback")});
  run_guarded(
      "啟動左鍵連點失敗", [&] { actions_.start(interval_sec); },
      [this] { apply({warning("左鍵連點失敗：執行異常")}); });
}

void AutoClickControls::stop() {
  if (actions_.stop) actions_.stop();
}

void AutoClickControls::show(CardState state) {
  post_to(this, [this, state = std::move(state)] { apply(state); });
}

void AutoClickControls::show_interval(double seconds) {
  post_to(this, [this, seconds] { set_interval(to_qt(interval_text(seconds))); });
}

void AutoClickControls::apply(CardState state) {
  state_ = std::move(state);
  for (QLineEdit* entry : entries_) entry->setEnabled(!state_.running);
  for (StatusLine* line : status_lines_) line->show_status(state_.status);
  for (const auto& listener : listeners_) listener(state_.running);
}

void AutoClickControls::set_interval(const QString& text) {
  interval_ = text;
  for (QLineEdit* entry : entries_) {
    if (entry->text() != text) entry->setText(text);  // where it is being typed, the cursor stays
  }
}

}  // namespace corvane
