#include "gui/memory/remember_panel.h"

#include <QGridLayout>
#include <cmath>
#include <utility>

#include "base/text_utils.h"
#include "features/memory/color_rules.h"
#include "game/chat_colors.h"
#include "gui/guard.h"

namespace corvane {
namespace {

// As the eye weighs the parts of a colour: pure green is far brighter than pure red. From 0 to 1.
double luminance(const QColor& color) {
  const auto linear = [](double part) { return std::pow(part, 2.2); };
  return 0.2126 * linear(color.redF()) + 0.7152 * linear(color.greenF()) + 0.0722 * linear(color.blueF());
}

// The game's colours are made for its dark chat, but some are darker than that: the ground follows.
void show_in_chat_color(QLabel* label, std::string_view hex) {
  constexpr double AS_READABLE_ON_BOTH_GROUNDS = 0.22;
  const bool bright = luminance(QColor(to_qt(hex))) > AS_READABLE_ON_BOTH_GROUNDS;
  set_label_color(label, hex);
  QPalette palette = label->palette();
  palette.setColor(QPalette::Window, bright ? QColor("#2b3036") : QColor("#f4f4f2"));
  label->setPalette(palette);
  label->setAutoFillBackground(true);
}

}  // namespace

RememberPanel::RememberPanel(std::function<void(bool)> sending_changed)
    : QGroupBox("快速記憶地點"), sending_changed_(std::move(sending_changed)) {
  color_ = make_choice([this] { update_preview(); });
  for (const ChatColor& color : CHAT_COLORS) {
    color_->addItem(to_qt(color.code) + " " + to_qt(color.name), to_qt(color.code));
  }
  color_->setCurrentIndex(color_->findData(to_qt(DEFAULT_LOCATION_COLOR_CODE)));

  preset_ = make_choice([this] { apply_remember_preset(); });
  for (const ReferenceLocation& location : REFERENCE_LOCATIONS) preset_->addItem(to_qt(location.name));
  preset_->setCurrentIndex(-1);
  preset_hint_ = make_label("參考顏色：請先選擇參考地點", TextColor::Muted);

  name_ = make_entry();
  connect(name_, &QLineEdit::textChanged, this,
          [this] { run_guarded("更新指令預覽失敗", [this] { update_preview(); }); });
  preview_ = new ElidedLabel;
  preset_hint_->setWordWrap(true);
  for (QLabel* label : {preset_hint_, preview_}) label->setMargin(4);
  QFont small = preset_hint_->font();
  small.setPointSize(8);
  preset_hint_->setFont(small);

  send_button_ = make_btn(
      "送出一次", [this] { send_name(); }, 12);
  query_button_ = make_btn(
      "查詢快速記憶地點", [this] { query(); }, 14);
  status_ = new StatusLine;

  QGridLayout* grid = make_rows(this);
  grid->setColumnStretch(1, 3);
  grid->setColumnStretch(2, 4);  // the longest hint fits in one line
  grid->addWidget(make_caption("顏色碼：", color_), 0, 0);
  grid->addWidget(color_, 0, 1);
  grid->addWidget(make_caption("參考地點：", preset_), 1, 0);
  grid->addWidget(preset_, 1, 1);
  grid->addWidget(preset_hint_, 1, 2, Qt::AlignLeft | Qt::AlignVCenter);
  grid->addWidget(make_caption("地點名稱：", name_), 2, 0);
  grid->addLayout(make_row({name_}), 2, 1, 1, 2);
  grid->addWidget(make_label("指令預覽："), 3, 0);
  grid->addWidget(preview_, 3, 1, 1, 2, Qt::AlignLeft);
  auto* actions = new QHBoxLayout;
  actions->addWidget(send_button_);
  actions->addWidget(query_button_);
  actions->addWidget(status_, 1);
  grid->addLayout(actions, 4, 0, 1, 3);
  update_preview();
}

void RememberPanel::add_below(QWidget* widget) {
  auto* grid = static_cast<QGridLayout*>(layout());
  const int row = grid->rowCount();
  grid->setRowMinimumHeight(row, 4);
  grid->addWidget(widget, row + 1, 0, 1, 3);
}

void RememberPanel::set_locked(bool locked) {
  for (QWidget* control :
       {static_cast<QWidget*>(color_), static_cast<QWidget*>(preset_), static_cast<QWidget*>(name_),
        static_cast<QWidget*>(send_button_), static_cast<QWidget*>(query_button_)}) {
    control->setEnabled(!locked);
  }
}

void RememberPanel::show(CardState state) {
  post_to(this, [this, state = std::move(state)] { apply(state); });
}

void RememberPanel::apply(const CardState& state) {
  sending_changed_(state.running);
  status_->show_status(state.status);
}

void RememberPanel::send_name() {
  const std::string name = trim(name_->text().toStdString());
  if (name.empty()) {
    status_->show_status(info("請先輸入地點名稱"));
    return;
  }
  send(compose_remember_command(selected_color_code(), name), "送出記憶地點指令失敗");
}

void RememberPanel::query() {
  send(std::string(REMEMBER_DEFAULT_PREFIX), "送出查詢記憶地點指令失敗");
}

void RememberPanel::send(const std::string& command, std::string_view failure) {
  if (!actions_.send) {
    status_->show_status(danger("未綁定送出 callback"));
    return;
  }
  apply({warning("送出中"), true});
  leave_entries(*this);
  run_guarded(
      failure, [&] { actions_.send(command); }, [this] { apply({danger("送出失敗")}); });
}

void RememberPanel::apply_remember_preset() {
  const ReferenceLocation& location =
      REFERENCE_LOCATIONS.at(static_cast<std::size_t>(preset_->currentIndex()));
  const ChatColor& color = *find_chat_color(location.color_code);
  color_->setCurrentIndex(color_->findData(to_qt(color.code)));
  show_in_entry(*name_, location.name);
  preset_hint_->setText("參考顏色：" + to_qt(color.region));
  show_in_chat_color(preset_hint_, color.hex);
  update_preview();
}

void RememberPanel::update_preview() {
  const std::string code = selected_color_code();
  const std::string name = trim(name_->text().toStdString());
  preview_->setText(to_qt(compose_remember_command(code, name.empty() ? "<地點名稱>" : name)));
  show_in_chat_color(preview_, find_chat_color(code)->hex);
}

std::string RememberPanel::selected_color_code() const {
  return color_->currentData().toString().toStdString();
}

}  // namespace corvane
