#include "platform/window_ping.h"

#include <algorithm>
#include <span>
#include <thread>
#include <utility>

#include "platform/window_calls.h"

namespace corvane::platform {

using namespace std::chrono_literals;

WindowPing::WindowPing(std::shared_ptr<XConnection> connection, xcb_window_t window)
    : x_(std::move(connection)),
      protocols_(x_->atom("WM_PROTOCOLS")),
      ping_(x_->atom("_NET_WM_PING")),
      asked_(window) {
  const std::uint32_t its_end = XCB_EVENT_MASK_STRUCTURE_NOTIFY;
  closed_ =
      !x_->succeeded(xcb_change_window_attributes_checked(x_->get(), asked_, XCB_CW_EVENT_MASK, &its_end));
  while (window > XCB_INPUT_FOCUS_POINTER_ROOT) {
    if (answers_pings(window)) {
      window_ = window;
      // Answers go to the root window; toolkits differ in the kind of event.
      const std::uint32_t events = XCB_EVENT_MASK_SUBSTRUCTURE_NOTIFY | XCB_EVENT_MASK_STRUCTURE_NOTIFY;
      xcb_change_window_attributes(x_->get(), x_->root(), XCB_CW_EVENT_MASK, &events);
      return;
    }
    const auto tree = x_->reply(xcb_query_tree_reply, xcb_query_tree(x_->get(), window));
    window = tree ? tree->parent : XCB_NONE;
  }
}

void WindowPing::send() {
  number_ = xcb_generate_id(x_->get());  // no one else's ping has this one
  xcb_client_message_event_t ping{};
  ping.response_type = XCB_CLIENT_MESSAGE;
  ping.format = 32;
  ping.window = window_;
  ping.type = protocols_;
  ping.data.data32[0] = ping_;
  ping.data.data32[1] = number_;
  ping.data.data32[2] = window_;
  xcb_send_event(x_->get(), false, window_, XCB_EVENT_MASK_NO_EVENT, reinterpret_cast<const char*>(&ping));
  xcb_flush(x_->get());
  sent_ = std::chrono::steady_clock::now();
  open_ = true;
}

bool WindowPing::answer_has_come() {
  read_events();
  return !open_;
}

bool WindowPing::window_is_closed() {
  read_events();
  return closed_;
}

void WindowPing::read_events() {
  while (const XReply<xcb_generic_event_t> event{xcb_poll_for_event(x_->get())}) {
    const int type = event->response_type & 0x7F;
    if (type == XCB_DESTROY_NOTIFY)
      closed_ |= reinterpret_cast<const xcb_destroy_notify_event_t&>(*event).window == asked_;
    if (type != XCB_CLIENT_MESSAGE) continue;
    const auto& message = reinterpret_cast<const xcb_client_message_event_t&>(*event);
    if (message.type == protocols_ && message.data.data32[0] == ping_ && message.data.data32[1] == number_ &&
        message.data.data32[2] == window_)
      open_ = false;
  }
}

bool WindowPing::answers_pings(xcb_window_t window) {
  const auto property = x_->reply(
      xcb_get_property_reply, xcb_get_property(x_->get(), false, window, protocols_, XCB_ATOM_ATOM, 0, 64));
  if (!property || property->format != 32) return false;
  const auto* const atoms = static_cast<const xcb_atom_t*>(xcb_get_property_value(property.get()));
  return std::ranges::count(std::span(atoms, property->value_len), ping_) > 0;
}

bool responds(WindowHandle window, std::chrono::milliseconds patience, const std::stop_token& stop) {
  auto x = XConnection::open();
  if (!x) return true;
  WindowPing ping(std::move(x), static_cast<xcb_window_t>(window));
  if (!ping.is_answered()) return true;
  ping.send();
  while (!ping.answer_has_come()) {
    if (ping.age() >= patience || stop.stop_requested() || ping.window_is_closed()) return false;
    std::this_thread::sleep_for(1ms);
  }
  return true;
}

WindowWatch::WindowWatch(WindowHandle window) {
  if (auto x = XConnection::open())
    ping_ = std::make_unique<WindowPing>(std::move(x), static_cast<xcb_window_t>(window));
}

WindowState WindowWatch::look() {
  if (!ping_) return WindowState::Answers;
  if (ping_->window_is_closed()) return WindowState::Closed;
  if (!ping_->is_answered()) return WindowState::Answers;
  if (!ping_->answer_has_come()) return ping_->age() > 1s ? WindowState::Hangs : WindowState::Answers;
  ping_->send();
  return WindowState::Answers;
}

}  // namespace corvane::platform
