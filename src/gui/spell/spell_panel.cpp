#include "gui/spell/spell_panel.h"

#include <QGridLayout>
#include <utility>

#include "gui/guard.h"

namespace corvane {
SpellPanel::SpellPanel() : QGroupBox("自動施法") {
  profile_ = make_choice([this] { actions_.choose_profile(chosen()); });
  name_ = make_entry();
  keys_ = make_entry({}, 60);
  const auto typed = [](const QLineEdit* entry) { return entry->text().toStdString(); };
  auto* add = make_btn(
      "新增", [this, typed] { actions_.add_profile(typed(name_), typed(keys_)); }, 8);
  auto* save = make_btn(
      "儲存", [this, typed] { actions_.save_profile(chosen(), typed(name_), typed(keys_)); }, 8);
  auto* remove = make_btn(
      "刪除", [this] { actions_.delete_profile(chosen()); }, 8);
  auto* cast = make_main_btn(
      "施放目前方案",
      [this] { run_guarded("啟動自動施法失敗", actions_.cast, [this] { show({danger("啟動失敗")}); }); }, 12);
  stop_ = make_btn(
      "取消施法", [this] { actions_.stop(); }, 12);
  stop_->setEnabled(false);
  used_when_idle_ = {profile_, name_, keys_, add, save, remove, cast};
  status_ = new StatusLine;

  QGridLayout* rows = make_rows(this);
  rows->addWidget(
      make_paragraph("可管理多組施法方案（新增/儲存/刪除），並使用目前方案施放。", TextColor::Muted), 0, 0, 1,
      3);
  rows->addWidget(make_caption("施法方案：", profile_), 1, 0);
  rows->addWidget(profile_, 1, 1, 1, 2);
  rows->addWidget(make_caption("方案名稱：", name_), 2, 0);
  rows->addWidget(name_, 2, 1);
  rows->addLayout(make_row({add, save, remove}), 2, 2);
  rows->addWidget(make_caption("按鍵順序：", keys_), 3, 0);
  rows->addWidget(keys_, 3, 1, 1, 2);
  rows->addWidget(make_paragraph("範例：F2 對自己施法 F5 F9", TextColor::Muted), 4, 1, 1, 2);
  rows->addLayout(make_row({cast, stop_}), 5, 0, 1, 3);
  rows->addWidget(status_, 6, 0, 1, 3);
}

void SpellPanel::show_profiles(std::vector<std::string> names, std::string chosen, std::string keys) {
  post_to(this, [this, names = std::move(names), chosen = std::move(chosen), keys = std::move(keys)] {
    profile_->clear();
    for (const std::string& name : names) profile_->addItem(to_qt(name));
    profile_->setCurrentText(to_qt(chosen));
    show_in_entry(*name_, chosen);
    show_in_entry(*keys_, keys);
  });
}

void SpellPanel::show(CardState state) {
  post_to(this, [this, state = std::move(state)] {
    for (QWidget* control : used_when_idle_) control->setEnabled(!state.running);
    stop_->setEnabled(state.running);
    status_->show_status(state.status);
  });
}

std::string SpellPanel::chosen() const {
  return profile_->currentText().toStdString();
}

}  // namespace corvane
