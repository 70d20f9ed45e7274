#pragma once

#include <QLabel>
#include <QWidget>
#include <optional>
#include <string>
#include <vector>

#include "gui/page_context.h"

namespace corvane {

// What the page tells of the program. A member that is left out keeps what the page shows.
struct AboutContent {
  std::optional<std::string> title = {};
  std::optional<std::string> description = {};
  std::optional<std::string> features_title = {};
  std::optional<std::vector<std::string>> features = {};
  std::optional<std::string> coming_soon = {};  // a blank text hides the heading, too
};

struct AboutTexts {
  AboutContent content = {};
  std::string version = {};
  std::string warning = {};
  std::string contact_email = {};  // empty: none is shown
  bool has_website = false;
};

// What the program is, on the last page "關於".
class AboutPage : public QWidget {
 public:
  AboutPage(const PageContext& context, const AboutTexts& texts);

  void set_content(AboutContent content);  // from any thread

 private:
  void show_content(const AboutContent& content);

  QLabel* title_;
  QLabel* description_;
  QLabel* features_title_;
  QLabel* features_;
  QWidget* coming_soon_block_;
  QLabel* coming_soon_;
};

}  // namespace corvane
