#include "platform/pointer_pen.h"

#include <xcb/xfixes.h>

#include "platform/x_connection.h"

namespace corvane::platform {

PointerPen::PointerPen(WinPoint place) : x_(XConnection::open()) {
  const auto* const extension = x_ ? xcb_get_extension_data(x_->get(), &xcb_xfixes_id) : nullptr;
  if (!extension || !extension->present) return;
  // Without having said so, a program has no barriers.
  x_->reply(xcb_xfixes_query_version_reply, xcb_xfixes_query_version(x_->get(), 5, 0));
  const auto wall = [&](int left, int top, int right, int bottom) {
    const auto cut = [](int coordinate) {
      return static_cast<std::uint16_t>(coordinate < 0 ? 0 : coordinate);
    };
    return xcb_xfixes_create_pointer_barrier_checked(x_->get(), xcb_generate_id(x_->get()), x_->root(),
                                                     cut(left), cut(top), cut(right), cut(bottom), 0, 0,
                                                     nullptr);
  };
  const auto [x, y] = place;
  const xcb_void_cookie_t walls[] = {wall(x, y - 1, x, y + 2), wall(x + 1, y - 1, x + 1, y + 2),
                                     wall(x - 1, y, x + 2, y), wall(x - 1, y + 1, x + 2, y + 1)};
  for (const xcb_void_cookie_t built : walls) x_->succeeded(built);
}

PointerPen::~PointerPen() = default;

}  // namespace corvane::platform
