#include "platform/screen_camera.h"

#include <sys/ipc.h>
#include <sys/shm.h>
#include <xcb/shm.h>

#include <algorithm>
#include <stdexcept>

#include "platform/x_connection.h"

namespace corvane::platform {
namespace {

constexpr std::size_t BYTES_ON_SCREEN = 4;  // blue, green, red and one that says nothing

bool has_readable_pixels(const XConnection& x) {
  const xcb_setup_t* const setup = xcb_get_setup(x.get());
  if (setup->image_byte_order != XCB_IMAGE_ORDER_LSB_FIRST) return false;
  for (auto format = xcb_setup_pixmap_formats_iterator(setup); format.rem; xcb_format_next(&format)) {
    if (format.data->depth == x.screen().root_depth) {
      return format.data->depth >= 24 && format.data->bits_per_pixel == 8 * BYTES_ON_SCREEN;
    }
  }
  return false;
}

}  // namespace

// Memory that the X server writes into, so that no picture has to pass through a socket.
class ScreenCamera::SharedPixels {
 public:
  static std::unique_ptr<SharedPixels> create(XConnection& x, std::size_t size) {
    const auto* const extension = xcb_get_extension_data(x.get(), &xcb_shm_id);
    if (!extension || !extension->present) return nullptr;
    const int id = shmget(IPC_PRIVATE, size, IPC_CREAT | 0600);
    if (id < 0) return nullptr;
    void* const memory = shmat(id, nullptr, 0);
    std::unique_ptr<SharedPixels> shared;
    if (memory != reinterpret_cast<void*>(-1)) {
      const xcb_shm_seg_t segment = xcb_generate_id(x.get());
      const bool attached = x.succeeded(xcb_shm_attach_checked(x.get(), segment, std::uint32_t(id), 0));
      if (attached) {
        shared.reset(new SharedPixels(x, segment, memory, size));
      } else {
        shmdt(memory);
      }
    }
    shmctl(id, IPC_RMID, nullptr);  // it goes with its last user, however that ends
    return shared;
  }
  ~SharedPixels() {
    xcb_shm_detach(x_.get(), segment_);
    shmdt(memory_);
  }

  xcb_shm_seg_t segment() const { return segment_; }
  const std::uint8_t* data() const { return static_cast<const std::uint8_t*>(memory_); }
  std::size_t size() const { return size_; }

 private:
  SharedPixels(XConnection& x, xcb_shm_seg_t segment, void* memory, std::size_t size)
      : x_(x), segment_(segment), memory_(memory), size_(size) {}

  XConnection& x_;
  xcb_shm_seg_t segment_;
  void* memory_;
  std::size_t size_;
};

ScreenCamera::ScreenCamera() : connection_(XConnection::open()) {
  if (!connection_) throw std::runtime_error(XConnection::last_error());
  if (!has_readable_pixels(*connection_))
    throw std::runtime_error("the screen has fewer than 24 bits a pixel");
}

ScreenCamera::~ScreenCamera() = default;

const std::uint8_t* ScreenCamera::grab_shared(const ScreenPicture& part) {
  const std::size_t size = std::size_t(part.width) * std::size_t(part.height) * BYTES_ON_SCREEN;
  if (can_share_ && (!shared_ || shared_->size() < size)) {
    shared_.reset();
    shared_ = SharedPixels::create(*connection_, size);
    can_share_ = shared_ != nullptr;
  }
  if (!can_share_) return nullptr;
  const auto cookie =
      xcb_shm_get_image(connection_->get(), connection_->root(), std::int16_t(part.left),
                        std::int16_t(part.top), std::uint16_t(part.width), std::uint16_t(part.height), ~0U,
                        XCB_IMAGE_FORMAT_Z_PIXMAP, shared_->segment(), 0);
  return connection_->reply(xcb_shm_get_image_reply, cookie) ? shared_->data() : nullptr;
}

std::optional<ScreenPicture> ScreenCamera::take(const WinRect& area) {
  XConnection& x = *connection_;
  while (xcb_generic_event_t* const event = xcb_poll_for_event(x.get()))
    std::free(event);  // nobody reads them
  // Asked each time: players change the resolution while the program runs.
  const auto screen = x.reply(xcb_get_geometry_reply, xcb_get_geometry(x.get(), x.root()));
  if (!screen) throw std::runtime_error(XConnection::last_error());
  const int left = std::max(area.left, 0), right = std::min<int>(area.right, screen->width);
  const int top = std::max(area.top, 0), bottom = std::min<int>(area.bottom, screen->height);
  if (left >= right || top >= bottom) return std::nullopt;

  ScreenPicture picture{left, top, right - left, bottom - top, {}};
  const std::uint8_t* from = grab_shared(picture);
  XReply<xcb_get_image_reply_t> reply;
  if (!from) {
    reply = x.reply(
        xcb_get_image_reply,
        xcb_get_image(x.get(), XCB_IMAGE_FORMAT_Z_PIXMAP, x.root(), std::int16_t(left), std::int16_t(top),
                      std::uint16_t(picture.width), std::uint16_t(picture.height), ~0U));
    if (!reply) throw std::runtime_error(XConnection::last_error());
    from = xcb_get_image_data(reply.get());
  }
  const std::size_t count = std::size_t(picture.width) * std::size_t(picture.height);
  picture.pixels.resize(3 * count);
  std::uint8_t* to = picture.pixels.data();
  for (std::size_t i = 0; i < count; ++i, from += BYTES_ON_SCREEN, to += 3) {
    to[0] = from[0];
    to[1] = from[1];
    to[2] = from[2];
  }
  return picture;
}

}  // namespace corvane::platform
