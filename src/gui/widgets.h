#pragma once

#include <QCheckBox>
#include <QComboBox>
#include <QGridLayout>
#include <QGroupBox>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>
#include <QSlider>
#include <QVBoxLayout>
#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>

#include "base/status.h"

// What the pages are made of, so that all cards look and behave alike. A new widget belongs to the layout
// that it is put into. For each card:
// - A control without a text of its own gets its caption from `make_caption`, which names it for screen
//   readers and for tests, too: by a name that nothing else on the page has.
// - Such controls stand in `make_rows`.
// - Entries and choices come from `make_entry` and `make_choice`: they widen with the window up to a
//   sensible width and never widen the page, however long a text they show. `make_row` puts controls side
//   by side and leaves the rest of the line free.
// - A line that shows a name from the player or a file is an `ElidedLabel`; all other text that can
//   outgrow a line is made by `make_paragraph`.
// - The theme shows the focus of every Tab stop; a new kind of control gets its look there.
namespace corvane {

QString to_qt(std::string_view text);

// The command runs guarded on each press. `width` counts digits; a longer text gets the room that it needs.
QPushButton* make_btn(std::string_view text, std::function<void()> command, int width = 0);
// For the one button that a card is there for.
QPushButton* make_main_btn(std::string_view text, std::function<void()> command, int width = 0);
QSlider* make_slider(int from, int to, std::function<void(int)> command, int length = 160);
// Without a call of its command.
void show_on_slider(QSlider& slider, double value);
// A box to tick. The command hears each change, whoever makes it, and runs guarded.
QCheckBox* make_switch(std::string_view text, std::function<void(bool on)> command);
// Without a call of its command.
void show_on_switch(QCheckBox& box, bool on);
QLabel* make_label(std::string_view text);
QLabel* make_label(std::string_view text, TextColor color);
// Breaks into as many lines as it needs.
QLabel* make_paragraph(std::string_view text, TextColor color);
// The label in front of a control, such as "地點名稱：".
QLabel* make_caption(std::string_view text, QWidget* control);
// To be read on a light ground.
std::string_view hex_color(TextColor color);
void set_label_color(QLabel* label, TextColor color);
void set_label_color(QLabel* label, std::string_view hex);

// The column of cards that a page consists of, with room between them.
QVBoxLayout* make_page_layout(QWidget* page);

// A titled frame for one feature.
QGroupBox* make_card(std::string_view title);

// The rows of a card: captions in column 0, their controls in column 1, and in column 2 what belongs beside
// them, with the rest of a wide window.
QGridLayout* make_rows(QWidget* card);

// A choice that only the player's pick reports, never a display update. `chosen` runs guarded.
QComboBox* make_choice(std::function<void()> chosen = {});

// `digits`: how wide it grows at most. Line breaks and tabs that are pasted become spaces: the game would
// take them for keys.
QLineEdit* make_entry(std::string_view text = {}, int digits = 40);
// The same, but it keeps its line breaks.
QLineEdit* make_lines_entry(int digits);
// So that a long text is read from its start.
void show_in_entry(QLineEdit& entry, std::string_view text);

QHBoxLayout* make_row(std::initializer_list<QWidget*> widgets);

// Takes the keyboard focus out of a card's entries, never from another program.
void leave_entries(QWidget& card);

// Shows the text as it is, line by line, and never as markup.
QString plain_tooltip(const QString& text);

int width_of_digits(const QWidget& widget, int digits);

// One line that gives up its middle where it has no room, and then tells the whole text under the pointer.
class ElidedLabel : public QLabel {
 public:
  explicit ElidedLabel(std::string_view text = {});

  QSize minimumSizeHint() const override;

 protected:
  bool event(QEvent* event) override;
  void paintEvent(QPaintEvent* event) override;

 private:
  QString shown_text() const;
};

// The line in which a card tells how it is doing.
class StatusLine : public QLabel {
 public:
  explicit StatusLine(const Status& status = info("待命"));

  void show_status(const Status& status);
  void set_color(TextColor color) { set_label_color(this, color); }
  std::string status() const { return text().toStdString(); }
};

}  // namespace corvane
