#include "gui/chat/auto_type_panel.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <QGridLayout>
#include <algorithm>

#include "base/text_utils.h"
#include "gui/guard.h"
#include "settings/lenient_values.h"

namespace corvane {
namespace {

constexpr int TEXT_DIGITS = 80;
constexpr int INTERVAL_DIGITS = 5;

// What an interval that can't be read means, and the shortest that there is.
constexpr double UNREADABLE_INTERVAL_SEC = 2.0;
constexpr double LEAST_INTERVAL_SEC = 0.2;

// What is said, a line each.
QString sentences(const QString& text) {
  return plain_tooltip(to_qt(fmt::format("{}", fmt::join(chat_messages(text.toStdString()), "\n"))));
}

std::string read(const QLineEdit* entry) {
  return trim(entry->text().toStdString());
}

}  // namespace

AutoTypePanel::AutoTypePanel() : QGroupBox("自動打字") {
  template_ = make_choice([this] { apply_template(); });
  template_name_ = make_entry({}, TEXT_DIGITS);
  text_ = make_lines_entry(TEXT_DIGITS);
  connect(text_, &QLineEdit::textChanged, this, [this](const QString& text) {
    run_guarded("顯示文字內容提示失敗", [&] { text_->setToolTip(sentences(text)); });
  });
  interval_ = make_entry("8.0", INTERVAL_DIGITS);
  QPushButton* add = make_btn("新增", [this] { add_template(); });
  QPushButton* update = make_btn("更新", [this] { update_template(); });
  QPushButton* remove = make_btn("刪除", [this] { delete_template(); });
  // As wide as their texts: the window then finds room beside a game.
  for (QPushButton* edit : {add, update, remove}) edit->setMaximumWidth(edit->minimumWidth());
  start_button_ = make_main_btn(
      "開始自動打字", [this] { start(); }, 14);
  stop_button_ = make_btn(
      "停止", [this] { stop(); }, 8);
  stop_button_->setEnabled(false);
  locked_while_typing_ = {template_, template_name_, text_, interval_, add, update, remove, start_button_};
  status_ = new StatusLine(info("未啟動"));
  template_->setMinimumContentsLength(10);  // the page then fits into the narrowest window
  QLabel* hint = make_paragraph("建議 6~12 秒（後台自動加入隨機毫秒防偵測）。", TextColor::Muted);
  QFont small = hint->font();
  small.setPointSize(8);
  hint->setFont(small);

  QGridLayout* grid = make_rows(this);
  grid->addWidget(make_caption("模板：", template_), 0, 0);
  grid->addWidget(template_, 0, 1);
  grid->addLayout(make_row({add, update, remove}), 0, 2);
  grid->addWidget(make_caption("模板名稱（新增/改名）：", template_name_), 1, 0);
  grid->addLayout(make_row({template_name_}), 1, 1, 1, 2);
  grid->addWidget(make_caption("文字內容：", text_), 2, 0);
  grid->addLayout(make_row({text_}), 2, 1, 1, 2);
  grid->addWidget(make_caption("間隔(秒)：", interval_), 3, 0);
  auto* interval = new QHBoxLayout;
  interval->addWidget(interval_);
  interval->addWidget(hint, 1);
  grid->addLayout(interval, 3, 1, 1, 2);
  grid->addLayout(make_row({start_button_, stop_button_}), 4, 0, 1, 3);
  grid->addWidget(status_, 5, 0, 1, 3);
}

void AutoTypePanel::show(CardState state) {
  post_to(this, [this, state = std::move(state)] { apply(state); });
}

void AutoTypePanel::apply(const CardState& state) {
  for (QWidget* control : locked_while_typing_) control->setEnabled(!state.running);
  stop_button_->setEnabled(state.running);
  status_->show_status(state.status);
}

void AutoTypePanel::show_templates(const ChatTemplates& templates) {
  post_to(this, [this, templates] {
    template_->clear();
    for (const ChatTemplate& row : templates.rows()) template_->addItem(to_qt(row.name));
    template_->setCurrentText(to_qt(templates.active().name));
    show_in_entry(*text_, templates.active().text);
    // Once it is given, the name would go to the next template that is updated.
    if (read(template_name_) == templates.active().name) template_name_->clear();
  });
}

void AutoTypePanel::show_interval(double seconds) {
  post_to(this, [this, seconds] { interval_->setText(to_qt(fmt::format("{:g}", seconds))); });
}

void AutoTypePanel::start() {
  const std::string text = read(text_);
  if (text.empty()) return status_->show_status(info("請先輸入文字"));
  const double interval = read_interval();
  if (!actions_.start) return status_->show_status(danger("未綁定開始 callback"));
  apply({warning("執行中"), true});
  leave_entries(*this);
  run_guarded(
      "啟動自動說話失敗", [&] { actions_.start(text, interval); }, [this] { apply({danger("啟動失敗")}); });
}

void AutoTypePanel::stop() {
  if (actions_.stop) actions_.stop();
}

void AutoTypePanel::apply_template() {
  if (actions_.apply_template) actions_.apply_template(chosen_template());
}

void AutoTypePanel::add_template() {
  const ChatTemplate added{read(template_name_), read(text_)};
  if (added.name.empty()) return status_->show_status(info("請先輸入模板名稱"));
  if (added.text.empty()) return status_->show_status(info("請先輸入模板內容"));
  if (actions_.add_template) actions_.add_template(added);
}

void AutoTypePanel::update_template() {
  const std::string chosen = chosen_template();
  const std::string new_name = read(template_name_);
  const ChatTemplate changed{new_name.empty() ? chosen : new_name, read(text_)};
  if (chosen.empty()) return status_->show_status(info("請先選擇模板"));
  if (changed.text.empty()) return status_->show_status(info("請先輸入模板內容"));
  if (actions_.update_template) actions_.update_template(chosen, changed);
}

void AutoTypePanel::delete_template() {
  const std::string chosen = chosen_template();
  if (chosen.empty()) return status_->show_status(info("請先選擇模板"));
  if (actions_.delete_template) actions_.delete_template(chosen);
}

double AutoTypePanel::read_interval() {
  const double interval = std::max(
      LEAST_INTERVAL_SEC, read_any_real(interval_->text().toStdString()).value_or(UNREADABLE_INTERVAL_SEC));
  interval_->setText(to_qt(fmt::format("{:g}", interval)));
  return interval;
}

std::string AutoTypePanel::chosen_template() const {
  return template_->currentText().toStdString();
}

}  // namespace corvane
