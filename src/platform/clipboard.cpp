#include "platform/clipboard.h"

#include <array>
#include <atomic>
#include <cstdint>
#include <memory>
#include <mutex>
#include <string>
#include <thread>

#include "platform/x_connection.h"

namespace corvane::platform {
namespace {

// On X the clipboard's text stays with the program that owns it: a thread of its own hands it out, so that
// the game can paste whatever the rest of the program is doing.
class ClipboardOwner {
 public:
  explicit ClipboardOwner(std::shared_ptr<XConnection> x)
      : x_(std::move(x)),
        window_(xcb_generate_id(x_->get())),
        clipboard_(x_->atom("CLIPBOARD")),
        targets_(x_->atom("TARGETS")),
        text_kinds_{x_->atom("UTF8_STRING"), x_->atom("text/plain;charset=utf-8")} {
    xcb_create_window(x_->get(), XCB_COPY_FROM_PARENT, window_, x_->root(), 0, 0, 1, 1, 0,
                      XCB_WINDOW_CLASS_INPUT_ONLY, XCB_COPY_FROM_PARENT, 0, nullptr);
    thread_ = std::jthread([this] { serve(); });
  }

  ClipboardOwner(const ClipboardOwner&) = delete;
  ClipboardOwner& operator=(const ClipboardOwner&) = delete;

  bool serving() const { return serving_; }

  bool set_text(std::string_view text) {
    // The text goes to a reader in one request.
    constexpr std::size_t REQUEST_HEAD = 64;
    if (text.size() + REQUEST_HEAD > std::size_t{4} * xcb_get_maximum_request_length(x_->get())) return false;
    {
      std::lock_guard lock(mutex_);
      text_ = text;
    }
    xcb_set_selection_owner(x_->get(), window_, clipboard_, XCB_CURRENT_TIME);
    const auto owner =
        x_->reply(xcb_get_selection_owner_reply, xcb_get_selection_owner(x_->get(), clipboard_));
    return owner && owner->owner == window_ && serving_;
  }

 private:
  void serve() {  // until the connection is lost
    while (const XReply<xcb_generic_event_t> event{xcb_wait_for_event(x_->get())}) {
      if ((event->response_type & 0x7F) == XCB_SELECTION_REQUEST)
        answer(reinterpret_cast<const xcb_selection_request_event_t&>(*event));
    }
    serving_ = false;
  }

  void answer(const xcb_selection_request_event_t& request) {
    const xcb_atom_t property = request.property == xcb_atom_t{XCB_NONE} ? request.target : request.property;
    xcb_selection_notify_event_t notice{};
    notice.response_type = XCB_SELECTION_NOTIFY;
    notice.time = request.time;
    notice.requestor = request.requestor;
    notice.selection = request.selection;
    notice.target = request.target;
    notice.property =
        write_to(request.requestor, property, request.target) ? property : xcb_atom_t{XCB_ATOM_NONE};
    xcb_send_event(x_->get(), false, request.requestor, XCB_EVENT_MASK_NO_EVENT,
                   reinterpret_cast<const char*>(&notice));
    xcb_flush(x_->get());
  }

  bool write_to(xcb_window_t reader, xcb_atom_t property, xcb_atom_t target) {
    const auto write = [&](xcb_atom_t type, std::uint8_t format, std::size_t length, const void* data) {
      return x_->succeeded(xcb_change_property_checked(x_->get(), XCB_PROP_MODE_REPLACE, reader, property,
                                                       type, format, static_cast<std::uint32_t>(length),
                                                       data));
    };
    if (target == targets_) {
      const std::array offered{targets_, text_kinds_[0], text_kinds_[1]};
      return write(XCB_ATOM_ATOM, 32, offered.size(), offered.data());
    }
    if (target != text_kinds_[0] && target != text_kinds_[1]) return false;
    std::lock_guard lock(mutex_);
    return write(target, 8, text_.size(), text_.data());
  }

  std::shared_ptr<XConnection> x_;
  xcb_window_t window_;
  xcb_atom_t clipboard_;
  xcb_atom_t targets_;
  std::array<xcb_atom_t, 2> text_kinds_;
  std::mutex mutex_;
  std::string text_;
  std::atomic<bool> serving_ = true;
  std::jthread thread_;
};

}  // namespace

bool set_clipboard_text(std::string_view text) {
  if (text.empty()) return false;
  // Both live as long as the process: other threads may still paste while it ends.
  static auto& mutex = *new std::mutex;
  static auto& owner = *new std::unique_ptr<ClipboardOwner>;
  std::lock_guard lock(mutex);
  if (!owner || !owner->serving()) {
    owner.reset();
    auto x = XConnection::open();
    if (!x) return false;
    owner = std::make_unique<ClipboardOwner>(std::move(x));
  }
  return owner->set_text(text);
}

}  // namespace corvane::platform
