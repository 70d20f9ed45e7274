#pragma once

#include <functional>
#include <stop_token>
#include <string>

namespace corvane {

enum class NoticeLevel { Info, Warning, Error };

struct Notice {
  std::string message;  // may have several lines
  std::string title = "Corvane";
  NoticeLevel level = NoticeLevel::Info;
};

// Shows a notice in a box above all windows and returns when the user has closed it, or when a stop
// was requested. It blocks only the thread that calls it.
using ShowNotice = std::function<void(const Notice&, std::stop_token)>;

// Logs the notice, then shows it. Errors of `show` are logged; the caller goes on as if the box had
// been closed. A blank message does nothing.
void notify_user(const ShowNotice& show, Notice notice, std::stop_token stop = {});

}  // namespace corvane
