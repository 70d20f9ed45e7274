#pragma once

#include <QScrollArea>
#include <QTabWidget>
#include <string_view>

namespace corvane {

// A page that scrolls up and down: its content takes the page's width and keeps its own height.
class ScrollPage : public QScrollArea {
 public:
  explicit ScrollPage(QWidget* content);

  // As large as the content asks for.
  QSize sizeHint() const override;
  void scroll(int lines);  // down, or up when negative

 protected:
  // The arrow keys scroll it, so Tab stops here while there is more than the page shows.
  void focusInEvent(QFocusEvent* event) override;
  void focusOutEvent(QFocusEvent* event) override;
  void paintEvent(QPaintEvent* event) override;
};

class Notebook : public QTabWidget {
 public:
  // A page that isn't shown has no tab, but its cards still take what they are told.
  void add_page(std::string_view title, QWidget* content, bool shown = true);
  void select_page(const QWidget* content);
  ScrollPage* current_page() const;
};

}  // namespace corvane
