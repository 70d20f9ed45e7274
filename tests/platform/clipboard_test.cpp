#include "platform/clipboard.h"

#include <gtest/gtest.h>

#include <optional>
#include <string>

#include "platform/x_connection.h"

namespace corvane::platform {
namespace {

// As another program reads it; none when nobody hands out a text.
std::optional<std::string> read_clipboard() {
  const auto x = XConnection::open();
  const xcb_window_t window = xcb_generate_id(x->get());
  xcb_create_window(x->get(), XCB_COPY_FROM_PARENT, window, x->root(), 0, 0, 1, 1, 0,
                    XCB_WINDOW_CLASS_INPUT_ONLY, XCB_COPY_FROM_PARENT, 0, nullptr);
  const xcb_atom_t property = x->atom("READ");
  xcb_convert_selection(x->get(), window, x->atom("CLIPBOARD"), x->atom("UTF8_STRING"), property,
                        XCB_CURRENT_TIME);
  xcb_flush(x->get());
  while (const XReply<xcb_generic_event_t> event{xcb_wait_for_event(x->get())}) {
    if ((event->response_type & 0x7F) != XCB_SELECTION_NOTIFY) continue;
    if (reinterpret_cast<const xcb_selection_notify_event_t&>(*event).property == XCB_NONE)
      return std::nullopt;
    break;
  }
  const auto value =
      x->reply(xcb_get_property_reply,
               xcb_get_property(x->get(), false, window, property, XCB_GET_PROPERTY_TYPE_ANY, 0, 1 << 24));
  return std::string(static_cast<const char*>(xcb_get_property_value(value.get())),
                     static_cast<std::size_t>(xcb_get_property_value_length(value.get())));
}

TEST(Clipboard, OthersCanReadTheTextWhileThisThreadIsBusy) {
  EXPECT_TRUE(set_clipboard_text("/記憶 😀"));
  EXPECT_EQ(read_clipboard(), "/記憶 😀");
  const std::string long_text(300'000, 'x');
  EXPECT_TRUE(set_clipboard_text(long_text));
  EXPECT_EQ(read_clipboard(), long_text);
}

TEST(Clipboard, ARefusedTextLeavesTheOldOne) {
  EXPECT_TRUE(set_clipboard_text("old"));
  EXPECT_FALSE(set_clipboard_text(""));
  EXPECT_FALSE(set_clipboard_text(std::string(20'000'000, 'x')));
  EXPECT_EQ(read_clipboard(), "old");
}

TEST(Clipboard, TakesOverFromAnotherProgram) {
  EXPECT_TRUE(set_clipboard_text("first"));
  const auto x = XConnection::open();
  const xcb_window_t window = xcb_generate_id(x->get());
  xcb_create_window(x->get(), XCB_COPY_FROM_PARENT, window, x->root(), 0, 0, 1, 1, 0,
                    XCB_WINDOW_CLASS_INPUT_ONLY, XCB_COPY_FROM_PARENT, 0, nullptr);
  ASSERT_TRUE(x->succeeded(
      xcb_set_selection_owner_checked(x->get(), window, x->atom("CLIPBOARD"), XCB_CURRENT_TIME)));
  EXPECT_TRUE(set_clipboard_text("second"));
  EXPECT_EQ(read_clipboard(), "second");
}

}  // namespace
}  // namespace corvane::platform
