#pragma once

#include <QComboBox>
#include <QGroupBox>
#include <QLineEdit>
#include <QPushButton>
#include <functional>
#include <string>
#include <utility>

#include "features/memory/remember_card.h"
#include "gui/widgets.h"

namespace corvane {

// "快速記憶地點": composes the game's remember command and hands it on.
class RememberPanel : public QGroupBox, public RememberCard {
 public:
  // `sending_changed` hears when a command goes out and when it is done, on the window's thread.
  explicit RememberPanel(std::function<void(bool sending)> sending_changed);

  // Puts a widget below the card's own rows, across its whole width.
  void add_below(QWidget* widget);
  void set_locked(bool locked);

  void bind(Actions actions) override { actions_ = std::move(actions); }
  void show(CardState state) override;

 private:
  void send_name();
  void query();
  void send(const std::string& command, std::string_view failure);
  void apply(const CardState& state);
  void apply_remember_preset();
  void update_preview();
  std::string selected_color_code() const;

  Actions actions_;
  std::function<void(bool)> sending_changed_;
  QComboBox* color_;
  QComboBox* preset_;
  QLabel* preset_hint_;
  QLineEdit* name_;
  QLabel* preview_;
  QPushButton* send_button_;
  QPushButton* query_button_;
  StatusLine* status_;
};

}  // namespace corvane
