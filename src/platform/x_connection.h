#pragma once

#include <xcb/xcb.h>

#include <cstdlib>
#include <map>
#include <memory>
#include <mutex>
#include <string>

namespace corvane::platform {

struct FreeReply {
  void operator()(void* reply) const { std::free(reply); }
};
template <typename T>
using XReply = std::unique_ptr<T, FreeReply>;

// A connection to the X display. All its members may be used from every thread at once.
class XConnection {
 public:
  // The one that the desktop calls share; null when there is no display. A lost one is opened anew.
  // Its events are thrown away: whoever wants events opens a connection of their own.
  static std::shared_ptr<XConnection> shared();
  static std::shared_ptr<XConnection> open();

  XConnection(const XConnection&) = delete;
  XConnection& operator=(const XConnection&) = delete;
  ~XConnection();

  xcb_connection_t* get() const { return connection_; }
  const xcb_screen_t& screen() const { return *screen_; }
  xcb_window_t root() const { return screen_->root; }
  bool has_xtest() const { return has_xtest_; }  // to ask for it without having it ends the connection

  xcb_atom_t atom(const std::string& name);

  // A request's answer, null when it failed: `x->reply(xcb_get_geometry_reply, xcb_get_geometry(x->get(),
  // window))`.
  template <typename Cookie, typename Reply>
  XReply<Reply> reply(Reply* (*wait)(xcb_connection_t*, Cookie, xcb_generic_error_t**), Cookie cookie) {
    xcb_generic_error_t* error = nullptr;
    XReply<Reply> answer(wait(connection_, cookie, &error));
    if (!answer) note_failure(error);
    return answer;
  }
  // Whether a request of the `_checked` kind was carried out.
  bool succeeded(xcb_void_cookie_t cookie);

  // What went wrong in this thread's last failed request.
  static const std::string& last_error();

 private:
  XConnection(xcb_connection_t* connection, xcb_screen_t* screen);
  void note_failure(xcb_generic_error_t* error) const;  // takes the error
  void discard_events() const;

  xcb_connection_t* connection_;
  xcb_screen_t* screen_;
  bool has_xtest_;
  std::mutex atoms_mutex_;
  std::map<std::string, xcb_atom_t> atoms_;
};

}  // namespace corvane::platform
