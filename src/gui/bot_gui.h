#pragma once

#include <QWidget>
#include <mutex>
#include <optional>
#include <string>

#include "gui/about/about_page.h"
#include "gui/assist_page.h"
#include "gui/input_router.h"
#include "gui/maps/map_card.h"
#include "gui/message_boxes.h"

namespace corvane {

class DeveloperWindow;
class DiagnosticsPage;
class MemoryPage;
class TradePage;

struct GuiOptions {
  std::string window_title = "System Monitor";
  double opacity = 1.0;  // held between 0.1 and 1.0
  InputBackend backend = InputBackend::Interception;
  int one_click_interval_ms = 1000;
  AssistFeatures assist;
  bool auto_type = true;
  MapOptions maps;
  std::optional<AboutTexts> about;
  // Not in the shipped program.
  bool text_click = false;
  bool screen_info = false;
};

// The control panel: puts the pages together and acts on the window as a whole. It lives on the main
// thread and outlives every thread that reports to it.
class BotGUI : public QWidget {
 public:
  explicit BotGUI(const GuiOptions& options);
  ~BotGUI() override;

  void bind_callbacks(GuiActions actions) { actions_ = std::move(actions); }

  MemoryPage& memory_page() { return *memory_page_; }
  AssistPage& assist_page() { return *assist_page_; }
  TradePage& trade_page() { return *trade_page_; }
  DiagnosticsPage& diagnostics_page() { return *diagnostics_page_; }
  MessageBoxes& message_boxes() { return message_boxes_; }

  // From any thread. A blank title changes nothing.
  void update_window_title(std::string title);
  void update_mode_label(std::string mode_label);
  std::string mode_label() const;

  // `game` with its frame, in the screen's own pixels.
  void position_above_game(QRect game);
  // Takes the keyboard focus out of an entry. It never takes it from another program.
  void focus_window();

  void run();  // shows the window; returns when it is closed

 protected:
  void closeEvent(QCloseEvent* event) override;

 private:
  GuiActions actions_;
  mutable std::mutex mode_label_mutex_;
  std::string mode_label_;
  MessageBoxes message_boxes_{*this};

  Notebook* notebook_;
  AssistPage* assist_page_;
  MemoryPage* memory_page_;
  TradePage* trade_page_;
  DeveloperWindow* developer_window_;
  DiagnosticsPage* diagnostics_page_;
  InputRouter input_router_;
};

}  // namespace corvane
