#pragma once

#include <QComboBox>
#include <QGroupBox>
#include <QLineEdit>
#include <QPushButton>
#include <string>
#include <utility>
#include <vector>

#include "features/chat/auto_type_card.h"
#include "gui/widgets.h"

namespace corvane {

// "自動打字": edits the chat templates, and starts and stops the typing.
class AutoTypePanel : public QGroupBox, public AutoTypeCard {
 public:
  AutoTypePanel();

  // The whole page's: the other cards have none of their own.
  StatusLine& status_line() { return *status_; }

  void bind(Actions actions) override { actions_ = std::move(actions); }
  void show(CardState state) override;
  void show_templates(const ChatTemplates& templates) override;
  void show_interval(double seconds) override;

 private:
  void start();
  void stop();
  void apply_template();
  void add_template();
  void update_template();
  void delete_template();
  void apply(const CardState& state);
  double read_interval();
  std::string chosen_template() const;

  Actions actions_;
  QComboBox* template_;
  QLineEdit* template_name_;
  QLineEdit* text_;
  QLineEdit* interval_;
  QPushButton* start_button_;
  QPushButton* stop_button_;
  std::vector<QWidget*> locked_while_typing_;
  StatusLine* status_;
};

}  // namespace corvane
