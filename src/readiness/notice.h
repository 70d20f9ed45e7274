#pragma once

#include <functional>
#include <string>

namespace corvane {

enum class NoticeLevel { Info, Warning, Error };

struct Notice {
  std::string message;  // may hold several lines
  std::string title = "Corvane";
  NoticeLevel level = NoticeLevel::Info;
};

// Shows a notice and returns when the player has closed it. False: the program is closing, and what the
// notice announced must not happen.
using ShowNotice = std::function<bool(const Notice&)>;

// Answered with "確定" or "取消".
struct Question {
  std::string title;
  std::string message;
};

}  // namespace corvane
