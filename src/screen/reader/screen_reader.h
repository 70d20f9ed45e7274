#pragma once

#include <functional>
#include <stop_token>
#include <string>

#include "base/status.h"
#include "screen/reader/display_texts.h"
#include "screen/reader/game_view.h"
#include "screen/reader/reader_clock.h"
#include "screen/reader/reader_engines.h"
#include "settings/config_manager.h"

namespace corvane {

// Where the reader shows what it reads. Called on the reader's thread, and returns at once.
class ReaderDisplay {
 public:
  virtual ~ReaderDisplay() = default;
  virtual void show_status(std::string status) = 0;  // while it reads
  virtual void show_times(std::string times) = 0;    // how long things take
  virtual void show_text(std::string text) = 0;      // the latest text, or its beginning
  // "-" for a region without text.
  virtual void show_region_texts(RegionTexts texts, std::string ui_subregions) = 0;
};

// What the reader works with. The libraries behind it are opened when it starts.
struct ReaderTools {
  OpenEngine open_engine;
  std::function<DesktopView()> open_desktop;  // throws std::exception when the screen can't be read
  ReaderClock clock = {};
};

ReaderTools reader_tools(const ConfigManager& settings);  // the real ones; `settings` has to outlive them

struct ReaderStart {
  Seconds interval{0.6};     // from one picture to the next
  bool calibrating = false;  // shows where the regions lie
};

// Reads the game's texts until it is stopped. Answers with the status to end with: that it was stopped, or
// why it failed.
Status read_screen(const ConfigManager& settings, const ReaderTools& tools, const ReaderStart& start,
                   ReaderDisplay& display, const std::stop_token& stop);

}  // namespace corvane
