#pragma once

#include "readiness/notice.h"

namespace corvane {

// Logs a notice and shows it. False only when the program is closing. When the box can't be shown, the
// error is logged and the caller goes on as if the player had closed it; a blank message does nothing.
bool notify_user(const ShowNotice& show, Notice notice);

}  // namespace corvane
