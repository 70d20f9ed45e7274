#pragma once

namespace corvane::platform {

// Some launchers start the program with closed standard streams. What it opens first, such as the connection
// to the desktop, would take their place, and every log line would go into it. To be called before all else.
void fill_closed_standard_streams();

}  // namespace corvane::platform
