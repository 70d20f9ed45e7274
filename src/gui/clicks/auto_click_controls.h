#pragma once

#include <QLineEdit>
#include <QObject>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "features/clicks/auto_click_card.h"
#include "gui/widgets.h"

namespace corvane {

// The one auto click behind every page that shows it. The widgets that it makes, for pages that live as long
// as the window, all show the same interval and status.
class AutoClickControls : public QObject, public AutoClickCard {
 public:
  explicit AutoClickControls(QObject* parent);

  QLineEdit* make_interval_entry();
  StatusLine* make_status_line();
  // Told at once, too.
  void on_running(std::function<void(bool running)> listener);

  void start();  // as a button or a key does: an interval that won't do is mended where the player sees it
  void start_as_typed();
  void stop();

  void bind(Actions actions) override { actions_ = std::move(actions); }
  void show(CardState state) override;
  void show_interval(double seconds) override;

 private:
  void start(double interval_sec);
  void apply(CardState state);
  void set_interval(const QString& text);

  Actions actions_;
  QString interval_ = "0.2";
  CardState state_{info("左鍵連點：未啟動")};
  std::vector<QLineEdit*> entries_;
  std::vector<StatusLine*> status_lines_;
  std::vector<std::function<void(bool)>> listeners_;
};

}  // namespace corvane
