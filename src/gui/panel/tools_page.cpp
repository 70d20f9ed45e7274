#include "gui/panel/tools_page.h"

#include <QRadioButton>

#include "gui/diagnosis/key_choice.h"
#include "gui/guard.h"
#include "gui/panel/hotkey_editor.h"
#include "gui/widgets.h"

namespace corvane {
namespace {

void nothing_yet() {}

}  // namespace

ToolsPage::ToolsPage(QWidget& panel, AutoClickControls& auto_click, const SettingReport& report,
                     const WindowSettings& settings) {
  layout_ = make_page_layout(this);
  layout_->addWidget(make_test_tools(panel, report));
  layout_->addLayout(make_pointer_mode(report, settings));
  layout_->addWidget(new HotkeyEditor(settings, report));
  layout_->addWidget(make_mouse_tools(auto_click));
  layout_->addStretch();
}

void ToolsPage::add_text_recognition(QWidget* card) {
  layout_->insertWidget(1, card);  // below the test tools
}

QWidget* ToolsPage::make_test_tools(QWidget& panel, const SettingReport& report) {
  QComboBox* key = make_key_choice();
  QLabel* hint =
      make_paragraph("兩步驟：先框 HP、再框 MP（Enter/Space 確認）；最後可 Enter 套用、R 重選、Q/ESC 取消",
                     TextColor::Muted);

  QLabel* value = make_label("");
  const auto show_value = [&panel, value] { value->setText(QString::number(panel.windowOpacity(), 'f', 2)); };
  QSlider* opacity = make_slider(
      20, 100,
      [&panel, show_value, report](int percent) {
        panel.setWindowOpacity(percent / 100.0);
        show_value();
        report("gui.opacity", percent / 100.0);
      },
      180);
  // The panel may be more transparent than the slider goes.
  show_on_slider(*opacity, panel.windowOpacity() * 100);
  show_value();

  QGroupBox* card = make_card("測試工具");
  auto* lines = new QVBoxLayout(card);
  lines->addLayout(make_row({make_caption("測試單鍵：", key), key, make_btn("AHK送出", nothing_yet),
                             make_btn("診斷 6 法", nothing_yet)}));
  lines->addLayout(make_row({make_btn("快速校正 HP/MP", nothing_yet)}));
  lines->addWidget(hint);
  lines->addLayout(make_row({make_caption("視窗透明度：", opacity), opacity, value}));
  return card;
}

QLayout* ToolsPage::make_pointer_mode(const SettingReport& report, const WindowSettings& settings) {
  static constexpr std::string_view KEY = "hotkeys.pointer_mode";
  const std::string chosen = normalize_pointer_hotkey_mode(setting_or(settings, KEY, {}));
  const auto make_mode = [&](const char* text, std::string_view mode) {
    auto* button = new QRadioButton(text, this);
    button->setAccessibleName("快捷鍵模式 " + button->text());
    button->setChecked(mode == chosen);
    connect(button, &QRadioButton::toggled, this, [report, mode](bool on) {
      if (on) run_guarded("套用快捷鍵模式失敗", [&] { report(KEY, std::string(mode)); });
    });
    return button;
  };
  auto* auto_click = make_mode("左鍵連點", POINTER_HOTKEY_MODES[0]);
  auto* mouse_hold = make_mode("左鍵按住", POINTER_HOTKEY_MODES[1]);
  return make_row({make_label("快捷鍵模式："), auto_click, mouse_hold, make_label("滑鼠功能（擇一）"),
                   make_label("PageUp=開啟、PageDown=關閉", TextColor::Muted)});
}

QWidget* ToolsPage::make_mouse_tools(AutoClickControls& auto_click) {
  auto* hold_status = new StatusLine(muted("左鍵按住：未啟動"));
  auto* hold =
      make_btn("左鍵按住", [hold_status] { hold_status->show_status(danger("左鍵按住：未綁定 callback")); });
  auto* let_go = make_btn("放開左鍵", nothing_yet);
  let_go->setEnabled(false);

  QLineEdit* interval = auto_click.make_interval_entry();
  auto* start = make_btn("開始連點", [&auto_click] { auto_click.start(); });
  auto* stop = make_btn("停止連點", [&auto_click] { auto_click.stop(); });
  auto_click.on_running([start, stop](bool running) {
    start->setEnabled(!running);
    stop->setEnabled(running);
  });

  QGroupBox* card = make_card("滑鼠操作");
  auto* lines = new QVBoxLayout(card);
  lines->addLayout(make_row({hold, let_go}));
  lines->addWidget(hold_status);
  lines->addLayout(make_row({make_caption("連點間隔(秒)：", interval), interval, start, stop}));
  lines->addWidget(auto_click.make_status_line());
  return card;
}

}  // namespace corvane
