#pragma once

#include <QWidget>
#include <string>

namespace corvane {

struct AboutTexts {
  std::string title;
  std::string slogan;
  std::string version;
  std::string warning;
};

// What the program is, on the last page "關於".
class AboutPage : public QWidget {
 public:
  explicit AboutPage(const AboutTexts& texts);
};

}  // namespace corvane
