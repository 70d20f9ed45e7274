#pragma once

#include <xcb/xcb.h>

#include <chrono>
#include <memory>
#include <stop_token>

#include "platform/window_records.h"
#include "platform/x_connection.h"

// Asking a window whether its program keeps up, as window managers do.
namespace corvane::platform {

class WindowPing {
 public:
  // To `window`, or the nearest one around it whose program answers pings.
  WindowPing(std::shared_ptr<XConnection> connection, xcb_window_t window);

  // False: the program answers no pings, so nothing can be learnt.
  bool is_answered() const { return window_ != XCB_NONE; }

  // The program answers once it has handled everything that was sent to it before.
  void send();
  bool answer_has_come();
  bool window_is_closed();
  std::chrono::steady_clock::duration age() const { return std::chrono::steady_clock::now() - sent_; }

 private:
  bool answers_pings(xcb_window_t window);
  void read_events();

  std::shared_ptr<XConnection> x_;
  xcb_atom_t protocols_;
  xcb_atom_t ping_;
  xcb_window_t asked_;
  xcb_window_t window_ = XCB_NONE;  // who answers
  std::uint32_t number_ = 0;
  bool open_ = false;
  bool closed_ = false;
  std::chrono::steady_clock::time_point sent_{};
};

// Whether the window's program answers within the time; one that answers no pings counts as if it did.
bool responds(WindowHandle window, std::chrono::milliseconds patience, const std::stop_token& stop);

enum class WindowState {
  Answers,
  Hangs,  // for over a second
  Closed  // for good: another window may get its number
};

// Follows a window without ever waiting for its program.
class WindowWatch {
 public:
  explicit WindowWatch(WindowHandle window);
  WindowState look();

 private:
  std::unique_ptr<WindowPing> ping_;  // none without a desktop
};

}  // namespace corvane::platform
