#include "gui/panel/control_panel.h"

#include <QApplication>
#include <QCloseEvent>
#include <QDialog>
#include <QScreen>
#include <QVBoxLayout>
#include <algorithm>
#include <utility>

#include "base/text_utils.h"
#include "game/window_search.h"
#include "gui/clicks/page_key_watcher.h"
#include "gui/guard.h"
#include "gui/gui_log.h"
#include "gui/panel/developer_window.h"
#include "gui/panel/diagnostics_page.h"
#include "gui/panel/last_page.h"
#include "gui/panel/memory_page.h"
#include "gui/panel/tools_page.h"
#include "gui/panel/trade_page.h"
#include "gui/screen_reader/recognition_panel.h"
#include "gui/widgets.h"
#include "gui/window_placement.h"
#include "settings/lenient_values.h"

namespace corvane {
namespace {

constexpr QSize LEAST_SIZE(520, 200);

}  // namespace

ControlPanel::ControlPanel(const PanelOptions& options)
    : QWidget(nullptr, Qt::Window | Qt::WindowStaysOnTopHint),
      notebook_(new Notebook),
      input_router_({
          .page_up =
              [this] {
                if (page_up_) page_up_();
              },
          .page_down =
              [this] {
                if (page_down_) page_down_();
              },
          .show_developer_window = [this] { developer_window_->show_in_front(); },
      }) {
  setWindowTitle(to_qt(options.window_title));
  // In this order, so that an opacity that is no number leaves the window visible.
  setWindowOpacity(std::max(0.1, std::min(1.0, options.opacity)));
  setMinimumSize(LEAST_SIZE);

  assist_page_ = new AssistPage(options.assist, options.maps);
  memory_page_ = new MemoryPage;
  trade_page_ = new TradePage;
  diagnostics_page_ = new DiagnosticsPage(options.saved_points,
                                          [this](bool clicking) { memory_page_->lock_one_click(clicking); });
  developer_window_ =
      new DeveloperWindow(*this, [this, recognition = options.text_recognition](Notebook& pages) {
        pages.add_page("開發工具", make_tools_page(recognition));
        pages.add_page("診斷資訊", diagnostics_page_);
      });
  message_boxes_.serve(*developer_window_);
  diagnostics_page_->setParent(developer_window_);
  memory_page_->on_one_click([this](bool running) { diagnostics_page_->points_panel().set_locked(running); });
  last_page_ = new LastPage(options.screen_info, options.about, [this] { developer_window_->knock(); });

  bind_page_keys([this] { assist_page_->auto_click().start(); },
                 [this] { assist_page_->auto_click().stop(); });

  notebook_->add_page("🎮 輔助", assist_page_, options.assist.any());
  notebook_->add_page("📍 記憶", memory_page_);
  notebook_->add_page("💬 交易", trade_page_, options.auto_type);
  notebook_->add_page("關於", last_page_);
  notebook_->select_page(options.auto_type ? static_cast<QWidget*>(trade_page_) : memory_page_);

  auto* layout = new QVBoxLayout(this);
  layout->setContentsMargins(8, 0, 8, 8);
  layout->addWidget(notebook_);

  resize_on_screen(*this, layout->sizeHint());

  input_router_.add_window(*this, *notebook_);
  input_router_.add_window(*developer_window_, developer_window_->notebook());
}

ControlPanel::~ControlPanel() = default;

QWidget* ControlPanel::make_tools_page(bool text_recognition) {
  auto* page = new ToolsPage(*this, assist_page_->auto_click(), [](std::string_view key, const auto& value) {
    gui_log.debug("選項未保存: {}={}", key, read_text(value));
  });
  if (text_recognition) {
    page->add_text_recognition(new RecognitionPanel([this](std::string failure) {
      if (ScreenInfoPanel* panel = last_page_->screen_info()) panel->tell(danger(std::move(failure)));
    }));
  }
  return page;
}

void ControlPanel::position_above_game(QRect game) {
  // The game is measured in the screen's own pixels, a scaled desktop's windows in larger ones.
  const qreal scale = devicePixelRatioF();
  const QMargins frame = frame_around(*this);
  const QRect desktop = screen()->availableVirtualGeometry();
  const QPoint place = place_beside_game(size().grownBy(frame) * scale, game,
                                         {desktop.topLeft() * scale, desktop.size() * scale});
  setGeometry({place / scale + QPoint(frame.left(), frame.top()), size()});
  gui_log.info("GUI 視窗定位至 ({}, {})", place.x(), place.y());
}

void ControlPanel::post(std::function<void()> call) {
  post_to(this, std::move(call));
}

bool ControlPanel::notify(const Notice& notice) {
  return message_boxes_.notify(notice);
}

bool ControlPanel::confirm(const Question& question) {
  return message_boxes_.confirm(question);
}

void ControlPanel::bind_page_keys(std::function<void()> page_up, std::function<void()> page_down) {
  page_up_ = std::move(page_up);
  page_down_ = std::move(page_down);
}

void ControlPanel::run() {
  show();
  const auto from_elsewhere = [this](const std::function<void()>& action) {
    return [this, &action] {
      post([&action] {
        // In a window of ours, the same press has come as a key of its own. The toolkit would go on naming
        // that window for a moment after the player has gone over to the game.
        if (!QWidget::find(get_foreground_window_handle()) && action) action();
      });
    };
  };
  const PageKeyWatcher watcher(from_elsewhere(page_up_), from_elsewhere(page_down_));
  QApplication::exec();
}

void ControlPanel::request_close() {
  post([this] { close(); });
}

void ControlPanel::closeEvent(QCloseEvent* event) {
  message_boxes_.close();
  // A dialog that waits for an answer would keep the event loop alive.
  for (QWidget* window : QApplication::topLevelWidgets()) {
    if (auto* dialog = qobject_cast<QDialog*>(window)) {
      dialog->reject();
    } else if (window != this) {
      window->close();
    }
  }
  event->accept();
  QCoreApplication::exit();
}

}  // namespace corvane
