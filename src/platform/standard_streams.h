#pragma once

namespace corvane::platform {

// Some launchers start the program with closed standard streams. What it opens first, such as the connection
// to the desktop, would take their place, and every log line would go into it. One that is closed later
// doesn't end the program with the next line. To be called before all else.
void keep_standard_streams();

}  // namespace corvane::platform
