#pragma once

#include <chrono>
#include <functional>
#include <optional>
#include <stop_token>
#include <string>
#include <string_view>

#include "game/window_search.h"
#include "input/input_sender.h"
#include "screen/picture.h"
#include "screen/text_engine.h"
#include "screen/text_match.h"

// Clicks a text wherever the game shows it.
namespace corvane {

struct WantedText {
  std::string text;
  double min_confidence = 0;   // how sure the engine has to be, 0 to 1
  double min_match_score = 0;  // how much of the text has to be there, 0 to 1
};

// Throws std::exception when the engine fails.
std::optional<OcrTextMatch> find_text(const Picture& picture, TextEngine& engine, const WantedText& wanted,
                                      const std::stop_token& stop = {});

struct TextScan {
  std::chrono::milliseconds timeout;   // 200 ms at least
  std::chrono::milliseconds interval;  // between two looks, 50 ms at least
  ClickTiming click;
};

// Looks until the text is there and clicks its middle, once. Answers "已送出", or what went wrong.
std::string click_text(const WantedText& wanted, const WindowRecord& game, const TextScan& scan,
                       const std::function<Picture(const WindowRecord&)>& take_picture, TextEngine& engine,
                       InputSender& sender, const std::stop_token& stop = {});

// The location's name in a remember command: what stands behind the backslash and the colour code.
std::string location_in_command(std::string_view command);

}  // namespace corvane
