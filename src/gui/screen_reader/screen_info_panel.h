#pragma once

#include <QCheckBox>
#include <QGroupBox>
#include <QLineEdit>
#include <QPlainTextEdit>
#include <string>
#include <utility>
#include <vector>

#include "features/screen_reader/screen_info_card.h"
#include "gui/widgets.h"

namespace corvane {

class ScreenInfoPanel : public QGroupBox, public ScreenInfoCard {
 public:
  ScreenInfoPanel();

  void bind(Actions actions) override { actions_ = std::move(actions); }
  void show(CardState state) override;
  using QGroupBox::show;
  void tell(Status status);  // whatever runs

  void show_times(std::string times) override;
  void show_text(std::string text) override;
  void show_region_texts(RegionTexts texts, std::string ui_subregions) override;

  std::vector<PixelRect> mark(Picture picture, std::vector<std::string> titles,
                              const std::stop_token& stop) override;
  std::string ask_region_name(const std::stop_token& stop) override;
  void show_picture(Picture picture, Overlay overlay, const std::stop_token& stop) override;

 private:
  void start();
  void open(RegionTool tool, const std::string& name);
  void show_waiting();
  void end_waiting();

  Actions actions_;
  QLineEdit* interval_;
  QCheckBox* calibrating_;
  std::vector<QWidget*> used_when_idle_;
  QPushButton* stop_;
  StatusLine* status_;
  QLabel* times_;
  QPlainTextEdit* ui_texts_;
  QPlainTextEdit* battle_texts_;
  QPlainTextEdit* latest_text_;
};

// All lines that hold something, in one.
std::string in_one_line(std::string_view text);

}  // namespace corvane
