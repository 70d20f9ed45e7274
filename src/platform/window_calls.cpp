#include "platform/window_calls.h"

#include <xcb-imdkit/encoding.h>

#include <algorithm>
#include <array>
#include <chrono>
#include <filesystem>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

#include "platform/x_connection.h"

namespace corvane::platform {
namespace {

using namespace std::chrono_literals;

constexpr std::uint32_t LONGEST_PROPERTY = 1 << 14;  // in units of four bytes
constexpr std::uint32_t ICONIC_STATE = 3;            // of WM_STATE: minimised
constexpr std::uint32_t SOURCE_IS_PAGER = 2;         // a request of the user's own, not of a pushy program
constexpr std::uint32_t ALL_DESKTOPS = 0xFFFFFFFF;
constexpr auto LONGEST_ACTIVATION = 300ms;
constexpr auto LONGEST_FRAME_ANSWER = 300ms;
constexpr auto LONGEST_RESTORE = 600ms;
constexpr auto STANDING_STILL = 50ms;

xcb_window_t x_window(WindowHandle window) {
  return static_cast<xcb_window_t>(window);
}

XReply<xcb_get_property_reply_t> read_property(XConnection& x, xcb_window_t window, const std::string& name) {
  return x.reply(xcb_get_property_reply, xcb_get_property(x.get(), false, window, x.atom(name),
                                                          XCB_GET_PROPERTY_TYPE_ANY, 0, LONGEST_PROPERTY));
}

// A property that is a list of windows or numbers; empty when the window hasn't got it.
std::vector<std::uint32_t> read_numbers(XConnection& x, xcb_window_t window, const std::string& name) {
  const auto property = read_property(x, window, name);
  if (!property || property->format != 32) return {};
  const auto* const numbers = static_cast<const std::uint32_t*>(xcb_get_property_value(property.get()));
  return {numbers, numbers + property->value_len};
}

// A window manager that has ended may leave its lists behind, but not the window that it vouches by.
bool has_window_manager(XConnection& x) {
  const auto witness = read_numbers(x, x.root(), "_NET_SUPPORTING_WM_CHECK");
  return witness.size() == 1 && read_numbers(x, witness.front(), "_NET_SUPPORTING_WM_CHECK") == witness;
}

bool is_mapped(XConnection& x, xcb_window_t window) {
  const auto attributes =
      x.reply(xcb_get_window_attributes_reply, xcb_get_window_attributes(x.get(), window));
  return attributes && attributes->map_state != XCB_MAP_STATE_UNMAPPED;
}

// Back to front.
std::vector<xcb_window_t> managed_windows(XConnection& x) {
  auto windows = read_numbers(x, x.root(), "_NET_CLIENT_LIST_STACKING");
  // Some window managers stack a new window in this list only when another one comes.
  for (const xcb_window_t window : read_numbers(x, x.root(), "_NET_CLIENT_LIST")) {
    if (std::ranges::find(windows, window) == windows.end()) windows.push_back(window);
  }
  return windows;
}

std::vector<xcb_window_t> mapped_children_of_root(XConnection& x) {
  const auto tree = x.reply(xcb_query_tree_reply, xcb_query_tree(x.get(), x.root()));
  if (!tree) return {};
  const xcb_window_t* const children = xcb_query_tree_children(tree.get());
  std::vector<xcb_window_t> windows(children, children + xcb_query_tree_children_length(tree.get()));
  std::erase_if(windows, [&](xcb_window_t window) { return !is_mapped(x, window); });
  return windows;
}

// Whether it went out; the window manager acts when it gets to it.
bool ask_window_manager(XConnection& x, xcb_window_t window, const std::string& request,
                        std::array<std::uint32_t, 2> data) {
  xcb_client_message_event_t message{};
  message.response_type = XCB_CLIENT_MESSAGE;
  message.format = 32;
  message.window = window;
  message.type = x.atom(request);
  std::ranges::copy(data, message.data.data32);
  const std::uint32_t mask = XCB_EVENT_MASK_SUBSTRUCTURE_REDIRECT | XCB_EVENT_MASK_SUBSTRUCTURE_NOTIFY;
  return x.succeeded(
      xcb_send_event_checked(x.get(), false, x.root(), mask, reinterpret_cast<const char*>(&message)));
}

// A window on another workspace can't take the front. False when its own one doesn't come in time.
bool show_desktop_of(XConnection& x, xcb_window_t window) {
  const auto wanted = read_numbers(x, window, "_NET_WM_DESKTOP");
  const auto current = [&x] { return read_numbers(x, x.root(), "_NET_CURRENT_DESKTOP"); };
  if (wanted.size() != 1 || wanted.front() == ALL_DESKTOPS || current().empty() || current() == wanted) {
    return true;
  }
  if (!ask_window_manager(x, x.root(), "_NET_CURRENT_DESKTOP", {wanted.front(), XCB_CURRENT_TIME})) {
    return false;
  }
  const auto end = std::chrono::steady_clock::now() + LONGEST_ACTIVATION;
  while (current() != wanted) {
    if (std::chrono::steady_clock::now() >= end) return false;
    std::this_thread::sleep_for(5ms);
  }
  return true;
}

std::string latin1_to_utf8(std::string_view text) {
  std::string result;
  for (const char character : text) {
    const auto code = static_cast<unsigned char>(character);
    if (code < 0x80) {
      result += character;
    } else {
      result += static_cast<char>(0xC0 | code >> 6);
      result += static_cast<char>(0x80 | (code & 0x3F));
    }
  }
  return result;
}

// What programs without Unicode put on a window: parts in several encodings, each announced.
std::string compound_text_to_utf8(const std::string& text) {
  static std::once_flag initialised;
  std::call_once(initialised, xcb_compound_text_init);
  std::size_t length = 0;
  const std::unique_ptr<char, FreeReply> converted(
      xcb_compound_text_to_utf8(text.data(), text.size(), &length));
  return converted ? std::string(converted.get(), length) : std::string();
}

std::string read_text(XConnection& x, xcb_window_t window, const std::string& name) {
  const auto property = read_property(x, window, name);
  if (!property || property->format != 8) return {};
  std::string text(static_cast<const char*>(xcb_get_property_value(property.get())), property->value_len);
  text.resize(std::min(text.size(), text.find('\0')));
  if (property->type == XCB_ATOM_STRING) return latin1_to_utf8(text);
  return property->type == x.atom("COMPOUND_TEXT") ? compound_text_to_utf8(text) : text;
}

// Window managers let a window that comes back fly to its place: clicks would miss it on its way.
bool stands_still(XConnection& x, xcb_window_t window) {
  const auto end = std::chrono::steady_clock::now() + LONGEST_RESTORE;
  std::optional<WinPoint> place;
  auto moved = std::chrono::steady_clock::now();
  while (std::chrono::steady_clock::now() < end) {
    const auto now_at = is_mapped(x, window) ? ClientToScreen(window, {0, 0}) : std::nullopt;
    if (!now_at || now_at != place) {
      place = now_at;
      moved = std::chrono::steady_clock::now();
    } else if (std::chrono::steady_clock::now() - moved >= STANDING_STILL) {
      return true;
    }
    std::this_thread::sleep_for(5ms);
  }
  return false;
}

}  // namespace

bool EnumWindows(const std::function<bool(WindowHandle)>& visit) {
  const auto x = XConnection::shared();
  if (!x) return false;
  auto windows = has_window_manager(*x) ? managed_windows(*x) : mapped_children_of_root(*x);
  std::ranges::reverse(windows);
  std::ranges::all_of(windows, visit);
  return true;
}

bool IsWindow(WindowHandle window) {
  const auto x = XConnection::shared();
  return x &&
         x->reply(xcb_get_window_attributes_reply, xcb_get_window_attributes(x->get(), x_window(window)));
}

bool IsIconic(WindowHandle window) {
  const auto x = XConnection::shared();
  if (!x) return false;
  const auto state = read_numbers(*x, x_window(window), "WM_STATE");
  return !state.empty() && state.front() == ICONIC_STATE;
}

std::string GetWindowTextW(WindowHandle window) {
  const auto x = XConnection::shared();
  if (!x) return {};
  const std::string title = read_text(*x, x_window(window), "_NET_WM_NAME");
  return title.empty() ? read_text(*x, x_window(window), "WM_NAME") : title;
}

std::string GetWindowModuleFileName(WindowHandle window) {
  const auto x = XConnection::shared();
  const auto process = x ? read_numbers(*x, x_window(window), "_NET_WM_PID") : std::vector<std::uint32_t>();
  if (process.size() != 1) return {};
  std::error_code none;
  return std::filesystem::read_symlink("/proc/" + std::to_string(process.front()) + "/exe", none).string();
}

std::optional<WinRect> GetWindowRect(WindowHandle window) {
  const auto x = XConnection::shared();
  const auto client = GetClientRect(window);
  const auto origin = ClientToScreen(window, {0, 0});
  if (!x || !client || !origin) return std::nullopt;
  WinRect rect{origin->x, origin->y, origin->x + client->right, origin->y + client->bottom};
  const auto frame = read_numbers(*x, x_window(window), "_NET_FRAME_EXTENTS");
  if (frame.size() == 4) {
    rect.left -= static_cast<std::int32_t>(frame[0]);
    rect.right += static_cast<std::int32_t>(frame[1]);
    rect.top -= static_cast<std::int32_t>(frame[2]);
    rect.bottom += static_cast<std::int32_t>(frame[3]);
  }
  return rect;
}

std::optional<WinRect> GetClientRect(WindowHandle window) {
  const auto x = XConnection::shared();
  if (!x) return std::nullopt;
  const auto geometry = x->reply(xcb_get_geometry_reply, xcb_get_geometry(x->get(), x_window(window)));
  if (!geometry) return std::nullopt;
  return WinRect{0, 0, geometry->width, geometry->height};
}

std::optional<WinRect> ExpectedFrame(WindowHandle window) {
  const auto x = XConnection::shared();
  if (!x || !has_window_manager(*x)) return std::nullopt;
  const auto supported = read_numbers(*x, x->root(), "_NET_SUPPORTED");
  if (std::ranges::find(supported, x->atom("_NET_REQUEST_FRAME_EXTENTS")) == supported.end() ||
      !ask_window_manager(*x, x_window(window), "_NET_REQUEST_FRAME_EXTENTS", {})) {
    return std::nullopt;
  }
  const auto end = std::chrono::steady_clock::now() + LONGEST_FRAME_ANSWER;
  while (std::chrono::steady_clock::now() < end) {
    const auto frame = read_numbers(*x, x_window(window), "_NET_FRAME_EXTENTS");
    if (frame.size() == 4) {
      const auto width = [&](int side) { return static_cast<std::int32_t>(frame[side]); };
      return WinRect{width(0), width(2), width(1), width(3)};
    }
    std::this_thread::sleep_for(1ms);
  }
  return std::nullopt;
}

std::optional<WinPoint> ClientToScreen(WindowHandle window, WinPoint point) {
  const auto x = XConnection::shared();
  if (!x) return std::nullopt;
  const auto origin = x->reply(xcb_translate_coordinates_reply,
                               xcb_translate_coordinates(x->get(), x_window(window), x->root(), 0, 0));
  if (!origin) return std::nullopt;
  return WinPoint{origin->dst_x + point.x, origin->dst_y + point.y};
}

WindowHandle WindowFromPoint(WinPoint point) {
  const auto x = XConnection::shared();
  if (!x) return NO_WINDOW;
  // A window reaches past the screen's edges, a click doesn't.
  const auto screen = x->reply(xcb_get_geometry_reply, xcb_get_geometry(x->get(), x->root()));
  if (!screen || point.x < 0 || point.y < 0 || point.x >= screen->width || point.y >= screen->height)
    return NO_WINDOW;
  // From the frame inwards to the window that the window manager knows; a menu or a tooltip has neither.
  xcb_window_t outermost = XCB_NONE;
  for (xcb_window_t window = x->root();;) {
    const auto hit =
        x->reply(xcb_translate_coordinates_reply,
                 xcb_translate_coordinates(x->get(), x->root(), window, static_cast<std::int16_t>(point.x),
                                           static_cast<std::int16_t>(point.y)));
    if (!hit || hit->child == XCB_NONE) return outermost;
    window = hit->child;
    if (outermost == XCB_NONE) outermost = window;
    if (!read_numbers(*x, window, "WM_STATE").empty()) return window;
  }
}

// Where the keys go. _NET_ACTIVE_WINDOW won't do: it may name a window that has long been closed, and a
// game that is started again often gets the number of the one before.
WindowHandle GetForegroundWindow() {
  const auto x = XConnection::shared();
  if (!x) return NO_WINDOW;
  const auto focus = x->reply(xcb_get_input_focus_reply, xcb_get_input_focus(x->get()));
  if (!focus || focus->focus <= XCB_INPUT_FOCUS_POINTER_ROOT) return NO_WINDOW;
  // A part of the window may hold the focus, and the window may lie in a frame.
  xcb_window_t window = focus->focus;
  while (window != x->root() && read_numbers(*x, window, "WM_STATE").empty()) {
    const auto tree = x->reply(xcb_query_tree_reply, xcb_query_tree(x->get(), window));
    if (!tree) return NO_WINDOW;
    if (tree->parent == x->root()) return window;
    window = tree->parent;
  }
  return window == x->root() ? NO_WINDOW : window;
}

bool SetForegroundWindow(WindowHandle window, const std::stop_token& stop) {
  const auto x = XConnection::shared();
  if (!x || stop.stop_requested() || !IsWindow(window)) return false;
  if (has_window_manager(*x)) {
    if (!ask_window_manager(*x, x_window(window), "_NET_ACTIVE_WINDOW",
                            {SOURCE_IS_PAGER, XCB_CURRENT_TIME})) {
      return false;
    }
  } else {
    const std::uint32_t above = XCB_STACK_MODE_ABOVE;
    if (!x->succeeded(
            xcb_configure_window_checked(x->get(), x_window(window), XCB_CONFIG_WINDOW_STACK_MODE, &above)) ||
        !x->succeeded(xcb_set_input_focus_checked(x->get(), XCB_INPUT_FOCUS_POINTER_ROOT, x_window(window),
                                                  XCB_CURRENT_TIME))) {
      return false;
    }
  }
  // The window manager acts when it gets to it.
  const auto end = std::chrono::steady_clock::now() + LONGEST_ACTIVATION;
  while (GetForegroundWindow() != window) {
    if (std::chrono::steady_clock::now() >= end || stop.stop_requested() || !IsWindow(window)) return false;
    std::this_thread::sleep_for(5ms);
  }
  return true;
}

bool RestoreWindow(WindowHandle window) {
  const auto x = XConnection::shared();
  if (!x || !show_desktop_of(*x, x_window(window))) return false;
  if (!IsIconic(window)) return IsWindow(window);
  return x->succeeded(xcb_map_window_checked(x->get(), x_window(window))) &&
         stands_still(*x, x_window(window));
}

}  // namespace corvane::platform
