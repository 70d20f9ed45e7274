#include "platform/x_connection.h"

#include <xcb/xtest.h>

#include <array>

namespace corvane::platform {
namespace {

thread_local std::string error_of_this_thread;

std::string describe(const xcb_generic_error_t& error) {
  static constexpr std::array NAMES{"Success",   "BadRequest", "BadValue",         "BadWindow", "BadPixmap",
                                    "BadAtom",   "BadCursor",  "BadFont",          "BadMatch",  "BadDrawable",
                                    "BadAccess", "BadAlloc",   "BadColor",         "BadGC",     "BadIDChoice",
                                    "BadName",   "BadLength",  "BadImplementation"};
  const std::string number = std::to_string(error.error_code);
  return error.error_code < NAMES.size() ? NAMES[error.error_code] + (" (" + number + ")")
                                         : "X error " + number;
}

// Lives as long as the process: other threads may still use it while the process ends.
struct SharedConnection {
  std::mutex mutex;
  std::shared_ptr<XConnection> connection;
};

SharedConnection& shared_connection() {
  static auto* const shared = new SharedConnection;
  return *shared;
}

}  // namespace

std::shared_ptr<XConnection> XConnection::shared() {
  SharedConnection& shared = shared_connection();
  std::lock_guard lock(shared.mutex);
  if (!shared.connection || xcb_connection_has_error(shared.connection->get())) shared.connection = open();
  // The server tells every client of new keyboard mappings, wanted or not.
  if (shared.connection) shared.connection->discard_events();
  return shared.connection;
}

std::shared_ptr<XConnection> XConnection::open() {
  int screen_number = 0;
  xcb_connection_t* const connection = xcb_connect(nullptr, &screen_number);
  if (xcb_connection_has_error(connection)) {
    xcb_disconnect(connection);
    error_of_this_thread = "no X display";
    return nullptr;
  }
  xcb_screen_iterator_t screens = xcb_setup_roots_iterator(xcb_get_setup(connection));
  for (; screen_number > 0 && screens.rem > 1; --screen_number) xcb_screen_next(&screens);
  return std::shared_ptr<XConnection>(new XConnection(connection, screens.data));
}

XConnection::XConnection(xcb_connection_t* connection, xcb_screen_t* screen)
    : connection_(connection), screen_(screen) {
  const auto* const xtest = xcb_get_extension_data(connection, &xcb_test_id);
  has_xtest_ = xtest && xtest->present;
}

XConnection::~XConnection() {
  xcb_disconnect(connection_);
}

xcb_atom_t XConnection::atom(const std::string& name) {
  {
    std::lock_guard lock(atoms_mutex_);
    if (const auto known = atoms_.find(name); known != atoms_.end()) return known->second;
  }
  const auto length = static_cast<std::uint16_t>(name.size());
  const auto answer = reply(xcb_intern_atom_reply, xcb_intern_atom(connection_, false, length, name.data()));
  if (!answer) return XCB_ATOM_NONE;
  std::lock_guard lock(atoms_mutex_);
  return atoms_[name] = answer->atom;
}

bool XConnection::succeeded(xcb_void_cookie_t cookie) {
  xcb_generic_error_t* const error = xcb_request_check(connection_, cookie);
  // On a lost connection there is no error to fetch.
  if (!error && !xcb_connection_has_error(connection_)) return true;
  note_failure(error);
  return false;
}

const std::string& XConnection::last_error() {
  return error_of_this_thread;
}

void XConnection::note_failure(xcb_generic_error_t* error) const {
  const XReply<xcb_generic_error_t> owned(error);
  error_of_this_thread = owned ? describe(*owned) : "the connection to the X display is lost";
}

void XConnection::discard_events() const {
  while (const XReply<xcb_generic_event_t> event{xcb_poll_for_event(connection_)}) {
  }
}

}  // namespace corvane::platform
