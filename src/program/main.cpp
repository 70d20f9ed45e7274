#include <fmt/format.h>

#include <exception>

#include "base/app_identity.h"
#include "gui/gui_application.h"
#include "gui/message_boxes.h"
#include "log/logger.h"
#include "platform/standard_streams.h"
#include "startup/program.h"

namespace corvane {
namespace {

// Nobody reads the standard error of a program that was started from the desktop.
void tell_player(const std::exception& error) {
  try {
    const GuiApplication application;
    show_notice({fmt::format("程式無法繼續執行：\n{}", error.what()), get_app_name(), NoticeLevel::Error});
  } catch (const std::exception&) {  // no desktop
  }
}

}  // namespace
}  // namespace corvane

int main(int argc, char** argv) {
  corvane::platform::keep_standard_streams();
  try {
    return corvane::run_program({argv, argv + argc});
  } catch (const std::exception& error) {
    corvane::logging::root.error("{}", error.what());  // on standard error, and in the log if there is one
    corvane::tell_player(error);
    return 1;
  }
}
