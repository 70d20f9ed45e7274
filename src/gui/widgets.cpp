#include "gui/widgets.h"

#include <QApplication>
#include <QFontMetrics>
#include <QHelpEvent>
#include <QPainter>
#include <QRegularExpression>
#include <QSignalBlocker>
#include <QStyle>
#include <QToolTip>
#include <QValidator>
#include <algorithm>
#include <cmath>
#include <utility>

#include "gui/guard.h"

namespace corvane {
namespace {

constexpr int WIDEST_CHOICE = 40;
constexpr int NARROWEST_CHOICE = 14;

// A word that no line can hold is cut off at the edge: it must not widen the page.
void break_into_lines(QLabel* label) {
  label->setWordWrap(true);
  label->setMinimumWidth(1);
}

class SpacesFor : public QValidator {
 public:
  SpacesFor(const char* pattern, QObject* parent) : QValidator(parent), pattern_(pattern) {}

  State validate(QString& text, int& cursor) const override {
    const qsizetype behind_cursor = text.size() - cursor;
    text.replace(pattern_, " ");
    cursor = static_cast<int>(std::max(qsizetype(0), text.size() - behind_cursor));
    return Acceptable;
  }

 private:
  const QRegularExpression pattern_;
};

QLineEdit* make_entry(std::string_view text, int digits, const char* replaced) {
  constexpr int PADDING = 16;
  auto* entry = new QLineEdit(to_qt(text));
  entry->setMaximumWidth(width_of_digits(*entry, digits) + PADDING);
  entry->setValidator(new SpacesFor(replaced, entry));
  return entry;
}

}  // namespace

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

QPushButton* make_main_btn(std::string_view text, std::function<void()> command, int width) {
  QPushButton* button = make_btn(text, std::move(command), width);
  QPalette palette = button->palette();
  // Darker than it is to look: the style lights buttons up, and the text needs its contrast.
  const QColor ground = palette.color(QPalette::Active, QPalette::Highlight).darker(150);
  for (const auto group : {QPalette::Active, QPalette::Inactive}) {
    palette.setColor(group, QPalette::Button, ground);
    palette.setColor(group, QPalette::ButtonText, palette.color(QPalette::Active, QPalette::HighlightedText));
  }
  button->setPalette(palette);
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

void show_on_slider(QSlider& slider, double value) {
  const QSignalBlocker silent(slider);
  slider.setValue(static_cast<int>(std::lround(value)));
}

QCheckBox* make_switch(std::string_view text, std::function<void(bool)> command) {
  auto* box = new QCheckBox(to_qt(text));
  // Not the click: a screen reader changes the box without one.
  QObject::connect(box, &QCheckBox::toggled,
                   [command = std::move(command), failure = "「" + std::string(text) + "」執行失敗"](
                       bool on) { run_guarded(failure, [&] { command(on); }); });
  return box;
}

void show_on_switch(QCheckBox& box, bool on) {
  const QSignalBlocker silent(box);
  box.setChecked(on);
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

QLabel* make_paragraph(std::string_view text, TextColor color) {
  QLabel* label = make_label(text, color);
  break_into_lines(label);
  return label;
}

QLabel* make_caption(std::string_view text, QWidget* control) {
  QLabel* caption = make_label(text);
  caption->setBuddy(control);
  QString name = caption->text();
  if (name.endsWith("：")) name.chop(1);
  control->setAccessibleName(name);
  return caption;
}

std::string_view hex_color(TextColor color) {
  switch (color) {
    case TextColor::Info:
      return "#1B6CA8";
    case TextColor::Success:
      return "#1B7F3A";
    case TextColor::Warning:
      return "#9A5700";
    case TextColor::Danger:
      return "#B3261E";
    case TextColor::Muted:
      return "#666666";
  }
  return {};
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

QGridLayout* make_rows(QWidget* card) {
  auto* rows = new QGridLayout(card);
  rows->setColumnStretch(1, 1000);
  rows->setColumnStretch(2, 1);
  return rows;
}

QComboBox* make_choice(std::function<void()> chosen) {
  auto* choice = new QComboBox;
  choice->setSizeAdjustPolicy(QComboBox::AdjustToMinimumContentsLengthWithIcon);
  choice->setMinimumContentsLength(NARROWEST_CHOICE);
  choice->setMaximumWidth(width_of_digits(*choice, WIDEST_CHOICE));
  if (chosen) {
    QObject::connect(choice, &QComboBox::activated,
                     [chosen = std::move(chosen)] { run_guarded("套用選項失敗", chosen); });
  }
  return choice;
}

QLineEdit* make_entry(std::string_view text, int digits) {
  return make_entry(text, digits, R"(\r\n|[\t-\r\x{1C}-\x{1E}\x{85}\x{2028}\x{2029}])");
}

QLineEdit* make_lines_entry(int digits) {
  return make_entry({}, digits, R"(\t)");
}

void show_in_entry(QLineEdit& entry, std::string_view text) {
  entry.setText(to_qt(text));
  entry.setCursorPosition(0);
}

QHBoxLayout* make_row(std::initializer_list<QWidget*> widgets) {
  constexpr int BEFORE_THE_FREE_REST = 1000;
  auto* row = new QHBoxLayout;
  for (QWidget* widget : widgets) {
    const bool grows = widget->sizePolicy().expandingDirections().testFlag(Qt::Horizontal);
    row->addWidget(widget, grows ? BEFORE_THE_FREE_REST : 0);
  }
  row->addStretch(1);
  return row;
}

void leave_entries(QWidget& card) {
  QWidget& window = *card.window();
  if (QApplication::activeWindow() != nullptr && !window.isActiveWindow()) window.activateWindow();
  window.setFocus();
}

QString plain_tooltip(const QString& text) {
  if (text.isEmpty()) return text;
  // Qt breaks a tooltip's lines long before they are too wide to read, and a break looks like a new line.
  constexpr int UNBROKEN_DIGITS = 80;
  const QFontMetrics font(QToolTip::font());
  const int unbroken = font.horizontalAdvance('0') * UNBROKEN_DIGITS;
  QString lines;
  for (const QString& line : text.split('\n')) {
    const char* wrapping = font.horizontalAdvance(line) <= unbroken ? "pre" : "pre-wrap";
    lines += QString("<div style='white-space: %1'>%2</div>").arg(wrapping, line.toHtmlEscaped());
  }
  return lines;
}

int width_of_digits(const QWidget& widget, int digits) {
  return widget.fontMetrics().horizontalAdvance('0') * digits;
}

ElidedLabel::ElidedLabel(std::string_view text) : QLabel(to_qt(text)) {
  setTextFormat(Qt::PlainText);
}

QSize ElidedLabel::minimumSizeHint() const {
  return {width_of_digits(*this, 8), QLabel::minimumSizeHint().height()};
}

bool ElidedLabel::event(QEvent* event) {
  if (event->type() != QEvent::ToolTip) return QLabel::event(event);
  const bool whole = shown_text() == text();
  QToolTip::showText(static_cast<QHelpEvent*>(event)->globalPos(), whole ? QString() : plain_tooltip(text()),
                     this);
  return true;
}

void ElidedLabel::paintEvent(QPaintEvent*) {
  QPainter painter(this);
  style()->drawItemText(&painter, contentsRect().marginsRemoved({margin(), margin(), margin(), margin()}),
                        Qt::AlignLeft | Qt::AlignVCenter, palette(), isEnabled(), shown_text(),
                        foregroundRole());
}

QString ElidedLabel::shown_text() const {
  return fontMetrics().elidedText(text(), Qt::ElideMiddle, contentsRect().width() - 2 * margin());
}

StatusLine::StatusLine(const Status& status) {
  setTextFormat(Qt::PlainText);
  break_into_lines(this);
  show_status(status);
}

void StatusLine::show_status(const Status& status) {
  setText(to_qt(status.text));
  set_color(status.color);
}

}  // namespace corvane
