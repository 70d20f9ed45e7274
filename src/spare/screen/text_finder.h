#pragma once

#include <optional>
#include <stop_token>
#include <string>
#include <string_view>

#include "screen/text_engine.h"
#include "spare/screen/screen_scan.h"
#include "spare/screen/text_match.h"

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

// Looks until the text is there and clicks its middle, once. Takes 200 ms at least. Answers "已送出", or what
// went wrong.
std::string click_text(const WantedText& wanted, const WindowRecord& game, const ScreenScan& scan,
                       const TakeGamePicture& take_picture, TextEngine& engine, InputSender& sender,
                       const std::stop_token& stop = {});

// The location's name in a remember command: what stands behind the backslash and the colour code.
std::string location_in_command(std::string_view command);

}  // namespace corvane
