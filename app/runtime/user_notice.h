#pragma once

#include "src/gui_port/message_boxes.h"

namespace corvane {

// Logs the notice, then shows it. Errors of `show` are logged; the caller goes on as if the box had
// been closed. A blank message does nothing.
void notify_user(const ShowNotice& show, const Notice& notice);

}  // namespace corvane
