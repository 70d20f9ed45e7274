#pragma once

#include <QWidget>
#include <optional>
#include <string>

#include "features/app_window.h"
#include "gui/about/about_page.h"
#include "gui/input_router.h"
#include "gui/maps/map_card.h"
#include "gui/message_boxes.h"
#include "gui/open_lists.h"
#include "gui/panel/assist_page.h"

namespace corvane {

class DeveloperWindow;
class DiagnosticsPage;
class LastPage;
class MemoryPage;
class TradePage;

struct PanelOptions {
  std::string window_title = "System Monitor";
  double opacity = 1.0;  // held between 0.1 and 1.0
  AssistFeatures assist;
  bool auto_type = true;
  MapOptions maps;
  std::optional<AboutTexts> about;
  // Not in the shipped program.
  bool saved_points = false;
  bool screen_info = false;
  bool text_recognition = false;
};

// The control panel: puts the pages together and acts on the window as a whole. It lives on the main
// thread and outlives every thread that reports to it.
class ControlPanel : public QWidget, public AppWindow {
 public:
  explicit ControlPanel(const PanelOptions& options);
  ~ControlPanel() override;

  MemoryPage& memory_page() { return *memory_page_; }
  AssistPage& assist_page() { return *assist_page_; }
  TradePage& trade_page() { return *trade_page_; }
  DiagnosticsPage& diagnostics_page() { return *diagnostics_page_; }
  LastPage& last_page() { return *last_page_; }

  void post(std::function<void()> call) override;
  bool notify(const Notice& notice) override;
  bool confirm(const Question& question) override;

  // What PageUp and PageDown do in place of starting and stopping auto click: in every window of ours and,
  // while `run` works, in every other program.
  void bind_page_keys(std::function<void()> page_up, std::function<void()> page_down);

  bool list_is_open() const { return open_lists_.any(); }  // from any thread

  // `game` with its frame, in the screen's own pixels.
  void position_above_game(QRect game);

  void run();            // shows the window; returns when it is closed
  void request_close();  // from any thread: as the player's own closing does

 protected:
  void closeEvent(QCloseEvent* event) override;

 private:
  QWidget* make_tools_page(bool text_recognition);

  MessageBoxes message_boxes_{*this};
  OpenLists open_lists_;

  Notebook* notebook_;
  AssistPage* assist_page_;
  MemoryPage* memory_page_;
  TradePage* trade_page_;
  DeveloperWindow* developer_window_;
  DiagnosticsPage* diagnostics_page_;
  LastPage* last_page_;
  std::function<void()> page_up_;
  std::function<void()> page_down_;
  InputRouter input_router_;
};

}  // namespace corvane
