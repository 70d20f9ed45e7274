#include "tests/gui/player.h"

#include <xcb/xcb_keysyms.h>
#include <xcb/xtest.h>

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QThread>
#include <cstdlib>
#include <filesystem>

#include "platform/window_calls.h"
#include "platform/x_connection.h"

namespace corvane::testing_support {

namespace {

// Until the window manager has done what the windows have asked it for: it answers in turn.
void await_window_manager() {
  QCoreApplication::processEvents();  // sends what they ask for
  const auto x = platform::XConnection::open();
  if (!x) return;  // a test without windows
  const xcb_window_t window = xcb_generate_id(x->get());
  xcb_create_window(x->get(), XCB_COPY_FROM_PARENT, window, x->root(), 0, 0, 1, 1, 0,
                    XCB_WINDOW_CLASS_INPUT_OUTPUT, XCB_COPY_FROM_PARENT, 0, nullptr);
  xcb_client_message_event_t question{};
  question.response_type = XCB_CLIENT_MESSAGE;
  question.format = 32;
  question.window = window;
  question.type = x->atom("_NET_REQUEST_FRAME_EXTENTS");
  xcb_send_event(x->get(), false, x->root(),
                 XCB_EVENT_MASK_SUBSTRUCTURE_REDIRECT | XCB_EVENT_MASK_SUBSTRUCTURE_NOTIFY,
                 reinterpret_cast<const char*>(&question));
  const xcb_atom_t extents = x->atom("_NET_FRAME_EXTENTS");
  eventually([&] {
    const auto answer = x->reply(xcb_get_property_reply,
                                 xcb_get_property(x->get(), false, window, extents, XCB_ATOM_CARDINAL, 0, 4));
    return answer && answer->value_len > 0;
  });
}

bool only_thread() {
  const std::filesystem::directory_iterator threads("/proc/self/task");
  return std::distance(begin(threads), end(threads)) == 1;
}

// The libraries' own threads are told to end at the end of the process, and what such a thread still frees is
// taken for a leak. So the look for leaks, which comes last, waits for them.
const struct LastThreads {
  ~LastThreads() {
    for (int i = 0; i < 1000 && !only_thread(); ++i) QThread::msleep(1);
  }
} LAST_THREADS;

}  // namespace

bool eventually(const std::function<bool()>& condition, int milliseconds) {
  const QDeadlineTimer deadline(milliseconds);
  while (!condition()) {
    if (deadline.hasExpired()) return false;
    QCoreApplication::processEvents();
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    QThread::msleep(2);
  }
  return true;
}

void settle() {
  await_window_manager();
  const QDeadlineTimer quiet(150);
  eventually([&] { return quiet.hasExpired(); });
}

bool comes_to_front(const QWidget& window, int milliseconds) {
  // The toolkit may tell it before the desktop has done it.
  return eventually(
      [&] { return window.isActiveWindow() && platform::GetForegroundWindow() == window.winId(); },
      milliseconds);
}

Player::Player() : connection_(xcb_connect(nullptr, nullptr)) {}
Player::~Player() {
  xcb_disconnect(connection_);
}

void Player::point_at(const QWidget& widget) {
  point_at(widget, widget.rect().center());
}

void Player::point_at(const QWidget& widget, QPoint place) {
  const QPoint target = widget.mapToGlobal(place);
  xcb_test_fake_input(connection_, XCB_MOTION_NOTIFY, 0, 0, XCB_NONE, static_cast<std::int16_t>(target.x()),
                      static_cast<std::int16_t>(target.y()), 0);
  xcb_flush(connection_);
}

void Player::click() {
  button(1);
}

void Player::hold_button() {
  button(1, XCB_BUTTON_PRESS);
}
void Player::release_button() {
  button(1, XCB_BUTTON_RELEASE);
}

void Player::wheel_up(int notches) {
  while (notches-- > 0) button(4);
}

void Player::wheel_down(int notches) {
  while (notches-- > 0) button(5);
}

void Player::button(int number) {
  button(number, XCB_BUTTON_PRESS);
  button(number, XCB_BUTTON_RELEASE);
}

void Player::button(int number, int event_type) {
  xcb_test_fake_input(connection_, static_cast<std::uint8_t>(event_type), static_cast<std::uint8_t>(number),
                      0, XCB_NONE, 0, 0, 0);
  xcb_flush(connection_);
}

void Player::press(unsigned keysym) {
  key(keysym, XCB_KEY_PRESS);
}
void Player::release(unsigned keysym) {
  key(keysym, XCB_KEY_RELEASE);
  // The toolkit takes a press in the same millisecond for the repeat of a held key. Nobody is that fast.
  std::free(xcb_get_input_focus_reply(connection_, xcb_get_input_focus(connection_), nullptr));
  QThread::msleep(2);
}

void Player::key(unsigned keysym, int event_type) {
  xcb_key_symbols_t* symbols = xcb_key_symbols_alloc(connection_);
  xcb_keycode_t* codes = xcb_key_symbols_get_keycode(symbols, keysym);
  xcb_test_fake_input(connection_, static_cast<std::uint8_t>(event_type), codes[0], 0, XCB_NONE, 0, 0, 0);
  xcb_flush(connection_);
  std::free(codes);
  xcb_key_symbols_free(symbols);
}

void Player::open_other_program() {
  const xcb_screen_t* screen = xcb_setup_roots_iterator(xcb_get_setup(connection_)).data;
  const xcb_window_t window = xcb_generate_id(connection_);
  xcb_create_window(connection_, XCB_COPY_FROM_PARENT, window, screen->root, 0, 0, 300, 200, 0,
                    XCB_WINDOW_CLASS_INPUT_OUTPUT, screen->root_visual, 0, nullptr);
  xcb_map_window(connection_, window);
  xcb_flush(connection_);
}

}  // namespace corvane::testing_support
