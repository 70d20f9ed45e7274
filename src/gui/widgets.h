#pragma once

#include <QComboBox>
#include <QGroupBox>
#include <QLabel>
#include <QPushButton>
#include <QSlider>
#include <QVBoxLayout>
#include <functional>
#include <span>
#include <string>
#include <string_view>

#include "gui/status_colors.h"

// What the pages are made of, so that they all look alike. A new widget belongs to the layout that it
// is put into.
namespace corvane {

QString to_qt(std::string_view text);

// The command runs guarded on each press. `width` counts digits; a longer text gets the room that it needs.
QPushButton* make_btn(std::string_view text, std::function<void()> command, int width = 0);
QSlider* make_slider(int from, int to, std::function<void(int)> command, int length = 160);
QLabel* make_label(std::string_view text);
QLabel* make_label(std::string_view text, TextColor color);
void set_label_color(QLabel* label, TextColor color);
void set_label_color(QLabel* label, std::string_view hex);

// The column of cards that a page consists of, with room between them.
QVBoxLayout* make_page_layout(QWidget* page);

// A titled frame for one feature.
QGroupBox* make_card(std::string_view title);

// A choice that only the player's pick reports, never a display update. `chosen` runs guarded.
QComboBox* make_choice(std::function<void()> chosen = {});

int width_of_digits(const QWidget& widget, int digits);

// The line in which a card tells how it is doing, coloured by the card's own list of words.
class StatusLine : public QLabel {
 public:
  explicit StatusLine(std::span<const StatusWord> words, std::string_view text = "待命");

  void show_status(std::string_view text);
  void set_color(TextColor color) { set_label_color(this, color); }
  std::string status() const { return text().toStdString(); }

 private:
  std::span<const StatusWord> words_;
};

}  // namespace corvane
