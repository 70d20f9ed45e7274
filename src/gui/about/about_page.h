#pragma once

#include <QLabel>
#include <QWidget>
#include <functional>
#include <optional>
#include <string>
#include <vector>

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
  std::string contact_email = {};           // empty: none is shown
  std::function<void()> open_website = {};  // none: there is no site
};

// What the program is, on the last page "關於".
class AboutPage : public QWidget {
 public:
  // `version_clicked` hears of each press on the version.
  explicit AboutPage(
      const AboutTexts& texts, std::function<void()> version_clicked = [] {});

  void show_content(const AboutContent& content);

 private:
  QLabel* title_;
  QLabel* description_;
  QLabel* features_title_;
  QLabel* features_;
  QWidget* coming_soon_block_;
  QLabel* coming_soon_;
};

}  // namespace corvane
