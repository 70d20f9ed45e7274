#include "gui/gui_application.h"

#include <clocale>
#include <stdexcept>

#include "gui/gui_log.h"
#include "gui/theme.h"
#include "platform/x_connection.h"

namespace corvane {
namespace {

void log_toolkit_message(QtMsgType type, const QMessageLogContext&, const QString& message) {
  const int level = type == QtDebugMsg || type == QtInfoMsg ? logging::DEBUG
                    : type == QtWarningMsg                  ? logging::WARNING
                                                            : logging::ERROR;
  gui_log.log(level, "{}", message.toStdString());
}

}  // namespace

GuiApplication::DesktopCheck::DesktopCheck() {
  if (!platform::XConnection::open()) throw std::runtime_error("無法開啟視窗：找不到桌面（DISPLAY）");
  // The game and its input are on X11, so our windows belong there too.
  qputenv("QT_QPA_PLATFORM", "xcb");
  // A native window for each control would take the wheel past the window's own handling.
  QCoreApplication::setAttribute(Qt::AA_DontCreateNativeWidgetSiblings);
}

GuiApplication::GuiApplication() : application_(argument_count_, arguments_) {
  // Numbers in settings and texts keep their point, whatever the desktop's language.
  std::setlocale(LC_NUMERIC, "C");
  qInstallMessageHandler(log_toolkit_message);
  // The program ends with the control panel, not with the last message box.
  QApplication::setQuitOnLastWindowClosed(false);
  theme::apply();
}

}  // namespace corvane
