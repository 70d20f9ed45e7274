#pragma once

#include <string>

#include "gui/about/about_page.h"

// Changes what the control panel says of the program while it is open. From any thread.
namespace corvane {

void update_window_title(QWidget& panel, std::string title);  // a blank title changes nothing
void update_about_page(AboutPage& page, AboutContent content);

}  // namespace corvane
