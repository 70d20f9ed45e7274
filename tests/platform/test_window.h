#pragma once

#include <gtest/gtest.h>
#include <xcb/xcb.h>
#include <xcb/xcb_icccm.h>

#include <chrono>
#include <functional>
#include <optional>
#include <string>
#include <thread>

#include "platform/window_calls.h"
#include "platform/window_records.h"
#include "platform/x_connection.h"

namespace corvane::platform {

inline bool eventually(const std::function<bool()>& condition,
                       std::chrono::milliseconds limit = std::chrono::seconds(5)) {
  const auto end = std::chrono::steady_clock::now() + limit;
  while (!condition()) {
    if (std::chrono::steady_clock::now() > end) return false;
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
  }
  return true;
}

// An ordinary top-level window of another program, with a connection of its own.
class TestWindow {
 public:
  explicit TestWindow(const std::string& title, WinRect place = {100, 100, 500, 400})
      : x_(XConnection::open()), id_(xcb_generate_id(x_->get())) {
    const std::uint32_t events = XCB_EVENT_MASK_KEY_PRESS | XCB_EVENT_MASK_KEY_RELEASE |
                                 XCB_EVENT_MASK_BUTTON_PRESS | XCB_EVENT_MASK_BUTTON_RELEASE;
    xcb_create_window(x_->get(), XCB_COPY_FROM_PARENT, id_, x_->root(), static_cast<std::int16_t>(place.left),
                      static_cast<std::int16_t>(place.top),
                      static_cast<std::uint16_t>(place.right - place.left),
                      static_cast<std::uint16_t>(place.bottom - place.top), 0, XCB_WINDOW_CLASS_INPUT_OUTPUT,
                      XCB_COPY_FROM_PARENT, XCB_CW_EVENT_MASK, &events);
    // The client area goes exactly there, whatever frame it gets.
    xcb_size_hints_t hints{};
    xcb_icccm_size_hints_set_position(&hints, true, place.left, place.top);
    xcb_icccm_size_hints_set_win_gravity(&hints, XCB_GRAVITY_STATIC);
    xcb_icccm_set_wm_normal_hints(x_->get(), id_, &hints);
    set_text("_NET_WM_NAME", x_->atom("UTF8_STRING"), title);
  }

  // The next window may get the same number, so this one has to be forgotten by then.
  ~TestWindow() {
    destroy();
    EXPECT_TRUE(eventually([&] {
      bool listed = GetForegroundWindow() == id_;
      EnumWindows([&](WindowHandle window) { return !(listed |= window == id_); });
      return !listed;
    }));
  }

  WindowHandle handle() const { return id_; }
  XConnection& x() { return *x_; }

  void set_text(const std::string& property, xcb_atom_t type, const std::string& text) {
    x_->succeeded(xcb_change_property_checked(x_->get(), XCB_PROP_MODE_REPLACE, id_, x_->atom(property), type,
                                              8, static_cast<std::uint32_t>(text.size()), text.data()));
  }
  void map() { x_->succeeded(xcb_map_window_checked(x_->get(), id_)); }
  // Mapped, and the window manager has given it the focus.
  void map_in_front() {
    map();
    EXPECT_TRUE(eventually([&] { return GetForegroundWindow() == id_; }));
  }
  void minimise() {
    request("WM_CHANGE_STATE", XCB_ICCCM_WM_STATE_ICONIC);
    EXPECT_TRUE(eventually([&] {
      const auto attributes =
          x_->reply(xcb_get_window_attributes_reply, xcb_get_window_attributes(x_->get(), id_));
      return attributes && attributes->map_state == XCB_MAP_STATE_UNMAPPED;
    }));
  }
  void move_to_desktop(std::uint32_t desktop) {
    request("_NET_WM_DESKTOP", desktop);
    EXPECT_TRUE(eventually([&] { return GetForegroundWindow() != id_; }));
  }
  void maximise() {
    request("_NET_WM_STATE", 1, x_->atom("_NET_WM_STATE_MAXIMIZED_VERT"),
            x_->atom("_NET_WM_STATE_MAXIMIZED_HORZ"));
    EXPECT_TRUE(eventually([&] {
      return GetClientRect(id_)->right == x_->screen().width_in_pixels && ClientToScreen(id_, {0, 0})->x == 0;
    }));
  }
  void destroy() { x_->succeeded(xcb_destroy_window_checked(x_->get(), id_)); }

  // The next key or button that reached the window.
  std::optional<xcb_key_press_event_t> next_input() {
    std::optional<xcb_key_press_event_t> input;
    eventually([&] {
      while (const XReply<xcb_generic_event_t> event{xcb_poll_for_event(x_->get())}) {
        const int type = event->response_type & 0x7F;
        if (type < XCB_KEY_PRESS || type > XCB_BUTTON_RELEASE) continue;
        input = *reinterpret_cast<const xcb_key_press_event_t*>(event.get());
        return true;
      }
      return false;
    });
    return input;
  }

 private:
  void request(const std::string& type, std::uint32_t first, std::uint32_t second = 0,
               std::uint32_t third = 0) {
    xcb_client_message_event_t message{};
    message.response_type = XCB_CLIENT_MESSAGE;
    message.format = 32;
    message.window = id_;
    message.type = x_->atom(type);
    message.data.data32[0] = first;
    message.data.data32[1] = second;
    message.data.data32[2] = third;
    EXPECT_TRUE(x_->succeeded(
        xcb_send_event_checked(x_->get(), false, x_->root(),
                               XCB_EVENT_MASK_SUBSTRUCTURE_REDIRECT | XCB_EVENT_MASK_SUBSTRUCTURE_NOTIFY,
                               reinterpret_cast<const char*>(&message))));
  }

  std::shared_ptr<XConnection> x_;
  xcb_window_t id_;
};

}  // namespace corvane::platform
