#include "gui/screen_reader/screen_info_panel.h"

#include <QInputDialog>
#include <QRegularExpression>
#include <algorithm>
#include <memory>

#include "gui/guard.h"
#include "gui/screen_reader/marking_window.h"
#include "gui/screen_reader/preview_window.h"
#include "gui/screen_reader/wait_for_window.h"
#include "gui/typed_interval.h"

namespace corvane {
namespace {

const QString NOTHING = "-";
const QString WAITING = "等待中";
const QString TIMES = "效能：";

QString trimmed_or_dash(const std::string& text) {
  const QString trimmed = to_qt(text).trimmed();
  return trimmed.isEmpty() ? NOTHING : trimmed;
}

QPlainTextEdit* make_text_box() {
  constexpr int LINES = 5;
  auto* box = new QPlainTextEdit;
  box->setReadOnly(true);
  box->setTabChangesFocus(true);
  const QMargins margins = box->contentsMargins();
  box->setFixedHeight(box->fontMetrics().lineSpacing() * LINES + margins.top() + margins.bottom() +
                      2 * int(box->document()->documentMargin()));
  return box;
}

// Where the player has scrolled to or selected something, that stays while the text does.
void write(QPlainTextEdit* box, const QString& text) {
  if (box->toPlainText() != text) box->setPlainText(text);
}

}  // namespace

std::string in_one_line(std::string_view text) {
  static const QRegularExpression ends("[\\n\\r\\v\\f\\x{1c}\\x{1d}\\x{1e}\\x{85}\\x{2028}\\x{2029}]");
  QStringList lines;
  for (const QString& line : to_qt(text).split(ends)) {
    if (const QString trimmed = line.trimmed(); !trimmed.isEmpty()) lines.push_back(trimmed);
  }
  return lines.isEmpty() ? "-" : lines.join(" | ").toStdString();
}

ScreenInfoPanel::ScreenInfoPanel() : QGroupBox("讀取畫面資訊") {
  interval_ = make_entry("0.2", 8);
  auto* start_button = make_main_btn(
      "開始讀取", [this] { start(); }, 10);
  stop_ = make_btn(
      "停止",
      [this] { run_guarded("停止讀取畫面資訊失敗", actions_.stop, [this] { show({danger("停止失敗")}); }); },
      8);
  stop_->setEnabled(false);
  auto* mark = make_btn(
      "框選主區", [this] { open(RegionTool::MarkMainRegions, "框選 UI 主區"); }, 10);
  auto* preview = make_btn(
      "區域預覽", [this] { open(RegionTool::Preview, "區域預覽"); }, 10);
  calibrating_ = new QCheckBox("UI 區校正模式（安全）");
  used_when_idle_ = {interval_, start_button, mark, preview, calibrating_};
  status_ = new StatusLine;
  // Room for what it says while the reader runs: the boxes below stay in their place.
  status_->setMinimumHeight(2 * status_->fontMetrics().lineSpacing());
  status_->setAlignment(Qt::AlignTop);
  times_ = make_paragraph((TIMES + NOTHING).toStdString(), TextColor::Muted);
  ui_texts_ = make_text_box();
  battle_texts_ = make_text_box();
  latest_text_ = make_text_box();

  QGridLayout* rows = make_rows(this);
  rows->addWidget(make_paragraph("流程：畫面擷取 -> 文字辨識（可選 UI/BATTLE 雙區 ROI）", TextColor::Muted),
                  0, 0, 1, 3);
  rows->addWidget(make_caption("掃描間隔(秒)：", interval_), 1, 0);
  rows->addWidget(interval_, 1, 1);
  rows->addLayout(make_row({start_button, stop_, mark, preview}), 1, 2);
  rows->addWidget(calibrating_, 2, 0, 1, 3);
  rows->addWidget(status_, 3, 0, 1, 3);
  rows->addWidget(times_, 4, 0, 1, 3);
  rows->addWidget(make_caption("UI文字：", ui_texts_), 5, 0);
  rows->addWidget(ui_texts_, 6, 0, 1, 3);
  rows->addWidget(make_caption("戰鬥文字：", battle_texts_), 7, 0);
  rows->addWidget(battle_texts_, 8, 0, 1, 3);
  rows->addWidget(make_caption("最新文字：", latest_text_), 9, 0);
  rows->addWidget(latest_text_, 10, 0, 1, 3);
}

void ScreenInfoPanel::start() {
  // In this order, so that no number (NaN) gives the longest.
  const double interval_sec =
      std::max(0.05, std::min(2.0, read_typed_interval(interval_->text().toStdString(), 0.6)));
  interval_->setText(to_qt(interval_text(interval_sec)));
  if (!actions_.start) return show({danger("未綁定讀取 callback")});
  show_waiting();
  run_guarded(
      "啟動讀取畫面資訊失敗", [&] { actions_.start(interval_sec, calibrating_->isChecked()); },
      [this] { show({danger("啟動失敗")}); });
}

void ScreenInfoPanel::open(RegionTool tool, const std::string& name) {
  if (!actions_.open) return show({danger("未綁定" + name + " callback")});
  const std::string failure = name + "失敗";
  run_guarded(
      failure, [&] { actions_.open(tool); }, [&] { show({danger(failure)}); });
}

void ScreenInfoPanel::show(CardState state) {
  post_to(this, [this, state = std::move(state)] {
    for (QWidget* control : used_when_idle_) control->setEnabled(!state.running);
    stop_->setEnabled(state.running);
    status_->show_status(state.status);
    if (!state.running) end_waiting();
  });
}

void ScreenInfoPanel::tell(Status status) {
  post_to(this, [this, status = std::move(status)] { status_->show_status(status); });
}

void ScreenInfoPanel::show_waiting() {
  times_->setText(TIMES + WAITING);
  write(ui_texts_, WAITING);
  write(battle_texts_, WAITING);
  if (const QString text = latest_text_->toPlainText(); text.isEmpty() || text == NOTHING) {
    write(latest_text_, WAITING);
  }
}

// What was read stays, but nothing more comes.
void ScreenInfoPanel::end_waiting() {
  if (times_->text() == TIMES + WAITING) times_->setText(TIMES + NOTHING);
  for (QPlainTextEdit* box : {ui_texts_, battle_texts_, latest_text_}) {
    if (box->toPlainText() == WAITING) write(box, NOTHING);
  }
}

void ScreenInfoPanel::show_times(std::string times) {
  post_to(this, [this, text = TIMES + trimmed_or_dash(times)] { times_->setText(text); });
}

void ScreenInfoPanel::show_text(std::string text) {
  post_to(this, [this, text = trimmed_or_dash(text)] { write(latest_text_, text); });
}

void ScreenInfoPanel::show_region_texts(RegionTexts texts, std::string ui_subregions) {
  std::string ui = in_one_line(texts.ui);
  if (const std::string subregions = in_one_line(ui_subregions); subregions != "-") {
    ui += " || 主區: " + subregions;
  }
  post_to(this, [this, ui = to_qt(ui), battle = to_qt(in_one_line(texts.battle))] {
    write(ui_texts_, ui);
    write(battle_texts_, battle);
  });
}

std::vector<PixelRect> ScreenInfoPanel::mark(Picture picture, std::vector<std::string> titles,
                                             const std::stop_token& stop) {
  const auto marks = std::make_shared<std::vector<PixelRect>>();
  const bool closed = wait_for_window(*this, stop, [this, marks, picture, titles] {
    auto* marking = new MarkingWindow(*window(), picture, titles);
    connect(marking, &QDialog::accepted, [marking, marks] { *marks = marking->marks(); });
    return marking;
  });
  return closed ? *marks : std::vector<PixelRect>();
}

std::string ScreenInfoPanel::ask_region_name(const std::stop_token& stop) {
  const auto name = std::make_shared<std::string>();
  const bool closed = wait_for_window(*this, stop, [this, name] {
    auto* question = new QInputDialog(window());
    question->setAttribute(Qt::WA_DeleteOnClose);
    question->setWindowModality(Qt::ApplicationModal);
    question->setWindowTitle("自訂主區名稱");
    question->setLabelText("請輸入主區名稱（例如 chat_log / system_msg）：");
    question->setOkButtonText("確定");
    question->setCancelButtonText("取消");
    connect(question, &QDialog::accepted, [question, name] { *name = question->textValue().toStdString(); });
    return question;
  });
  return closed ? *name : std::string();
}

void ScreenInfoPanel::show_picture(Picture picture, Overlay overlay, const std::stop_token& stop) {
  wait_for_window(*this, stop,
                  [this, picture, overlay] { return new PreviewWindow(*window(), picture, overlay); });
}

}  // namespace corvane
