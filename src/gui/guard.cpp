#include "gui/guard.h"

#include <QMetaObject>
#include <utility>

#include "gui/gui_log.h"

namespace corvane {

void run_guarded(std::string_view failure, const std::function<void()>& action,
                 const std::function<void()>& failed) {
  try {
    action();
  } catch (...) {
    gui_log.exception("{}", failure);
    if (failed) run_guarded("顯示失敗狀態時發生錯誤", failed);
  }
}

void post_to(QObject* receiver, std::function<void()> call) {
  QMetaObject::invokeMethod(
      receiver, [call = std::move(call)] { run_guarded("視窗更新失敗", call); }, Qt::QueuedConnection);
}

}  // namespace corvane
