#pragma once

#include <QWidget>
#include <string>

#include "gui/page_context.h"

namespace corvane {

struct AboutTexts {
  std::string title;
  std::string slogan;
  std::string version;
  std::string warning;
  bool has_website = false;
};

// What the program is, on the last page "關於".
class AboutPage : public QWidget {
 public:
  AboutPage(const PageContext& context, const AboutTexts& texts);
};

}  // namespace corvane
