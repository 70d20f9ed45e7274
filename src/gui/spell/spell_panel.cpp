#include "gui/spell/spell_panel.h"

#include <QGridLayout>
#include <utility>

#include "gui/guard.h"

namespace corvane {
namespace {

constexpr StatusWord STATUS_WORDS[] = {{"失敗", TextColor::Danger},   {"錯誤", TextColor::Danger},
                                       {"未綁定", TextColor::Danger}, {"中止", TextColor::Warning},
                                       {"完成", TextColor::Success},  {"施法中", TextColor::Warning},
                                       {"啟動中", TextColor::Warning}};

QLabel* make_hint(std::string_view text) {
  QLabel* hint = make_label(text, TextColor::Muted);
  QFont small = hint->font();
  small.setPointSize(8);
  hint->setFont(small);
  hint->setWordWrap(true);
  return hint;
}

}  // namespace

SpellPanel::SpellPanel(const SpellActions& actions) : QGroupBox("自動施法"), actions_(actions) {
  profile_ = make_choice([this] { actions_.choose_profile(chosen()); });
  name_ = new QLineEdit;
  keys_ = new QLineEdit;
  const auto typed = [](const QLineEdit* entry) { return entry->text().toStdString(); };
  auto* add = make_btn(
      "新增", [this, typed] { actions_.add_profile(typed(name_), typed(keys_)); }, 8);
  auto* save = make_btn(
      "儲存", [this, typed] { actions_.save_profile(chosen(), typed(name_), typed(keys_)); }, 8);
  auto* remove = make_btn(
      "刪除", [this] { actions_.delete_profile(chosen()); }, 8);
  auto* cast = make_btn(
      "施放目前方案", [this] { actions_.cast(); }, 12);
  stop_ = make_btn(
      "取消施法", [this] { actions_.stop(); }, 12);
  stop_->setEnabled(false);
  used_when_idle_ = {profile_, name_, keys_, add, save, remove, cast};
  status_ = new StatusLine(STATUS_WORDS);

  auto* grid = new QGridLayout(this);
  for (const int column : {1, 2, 3}) grid->setColumnStretch(column, 1);
  grid->addWidget(make_hint("可管理多組施法方案（新增/儲存/刪除），並使用目前方案施放。"), 0, 0, 1, 4);
  grid->addWidget(make_label("施法方案："), 1, 0);
  grid->addWidget(profile_, 1, 1);
  grid->addWidget(make_label("方案名稱："), 2, 0);
  grid->addWidget(name_, 2, 1);
  auto* edits = new QHBoxLayout;
  for (QWidget* button : {add, save, remove}) edits->addWidget(button);
  grid->addLayout(edits, 2, 2, 1, 2, Qt::AlignLeft);
  grid->addWidget(make_label("按鍵順序："), 3, 0);
  grid->addWidget(keys_, 3, 1, 1, 3);
  grid->addWidget(make_hint("範例：F2 對自己施法 F5 F9"), 4, 1, 1, 3);
  grid->addWidget(cast, 5, 0, Qt::AlignLeft);
  grid->addWidget(stop_, 5, 1, Qt::AlignLeft);
  grid->addWidget(status_, 6, 0, 1, 4);
}

void SpellPanel::show_profiles(std::vector<std::string> names, std::string chosen, std::string keys) {
  post_to(this, [this, names = std::move(names), chosen = std::move(chosen), keys = std::move(keys)] {
    profile_->clear();
    for (const std::string& name : names) profile_->addItem(to_qt(name));
    profile_->setCurrentIndex(
        profile_->findText(to_qt(chosen), Qt::MatchFixedString | Qt::MatchCaseSensitive));
    name_->setText(to_qt(chosen));
    keys_->setText(to_qt(keys));
  });
}

void SpellPanel::show_state(bool running, std::string status) {
  post_to(this, [this, running, status = std::move(status)] {
    for (QWidget* control : used_when_idle_) control->setEnabled(!running);
    stop_->setEnabled(running);
    status_->show_status(status);
  });
}

std::string SpellPanel::chosen() const {
  return profile_->currentText().toStdString();
}

}  // namespace corvane
