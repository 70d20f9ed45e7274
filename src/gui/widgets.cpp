#include "gui/widgets.h"

#include <QFontMetrics>
#include <algorithm>
#include <utility>

#include "gui/guard.h"

namespace corvane {

QString to_qt(std::string_view text) {
  return QString::fromUtf8(text.data(), static_cast<qsizetype>(text.size()));
}

QPushButton* make_btn(std::string_view text, std::function<void()> command, int width) {
  auto* button = new QPushButton(to_qt(text));
  // In a dialog, Return must not press a button that nobody chose.
  button->setAutoDefault(false);
  constexpr int PADDING = 16;
  button->setMinimumWidth(PADDING + std::max(button->fontMetrics().horizontalAdvance(button->text()),
                                             width_of_digits(*button, width)));
  QObject::connect(button, &QPushButton::clicked,
                   [command = std::move(command), failure = "「" + std::string(text) + "」執行失敗"] {
                     run_guarded(failure, command);
                   });
  return button;
}

QSlider* make_slider(int from, int to, std::function<void(int)> command, int length) {
  auto* slider = new QSlider(Qt::Horizontal);
  slider->setRange(from, to);
  slider->setFixedWidth(length);
  QObject::connect(slider, &QSlider::valueChanged, [command = std::move(command)](int value) {
    run_guarded("套用滑桿數值失敗", [&] { command(value); });
  });
  return slider;
}

QLabel* make_label(std::string_view text) {
  auto* label = new QLabel(to_qt(text));
  // Texts come from settings and files: never markup.
  label->setTextFormat(Qt::PlainText);
  return label;
}

QLabel* make_label(std::string_view text, TextColor color) {
  QLabel* label = make_label(text);
  set_label_color(label, color);
  return label;
}

void set_label_color(QLabel* label, TextColor color) {
  set_label_color(label, hex_color(color));
}

void set_label_color(QLabel* label, std::string_view hex) {
  QPalette palette = label->palette();
  palette.setColor(QPalette::WindowText, QColor(to_qt(hex)));
  label->setPalette(palette);
}

QVBoxLayout* make_page_layout(QWidget* page) {
  auto* layout = new QVBoxLayout(page);
  layout->setSpacing(14);
  return layout;
}

QGroupBox* make_card(std::string_view title) {
  return new QGroupBox(to_qt(title));
}

QComboBox* make_choice(std::function<void()> chosen) {
  auto* choice = new QComboBox;
  if (chosen) {
    QObject::connect(choice, &QComboBox::activated,
                     [chosen = std::move(chosen)] { run_guarded("套用選項失敗", chosen); });
  }
  return choice;
}

int width_of_digits(const QWidget& widget, int digits) {
  return widget.fontMetrics().horizontalAdvance('0') * digits;
}

StatusLine::StatusLine(std::span<const StatusWord> words, std::string_view text) : words_(words) {
  setTextFormat(Qt::PlainText);
  setWordWrap(true);
  show_status(text);
}

void StatusLine::show_status(std::string_view text) {
  setText(to_qt(text));
  set_color(resolve_status_color(text, words_));
}

}  // namespace corvane
