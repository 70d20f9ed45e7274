#include "spare/gui/dark_palette.h"

#include "gui/widgets.h"

namespace corvane::theme {

void set_bar_colors(QProgressBar& bar, BarColors colors) {
  QPalette palette = bar.palette();
  palette.setColor(QPalette::Base, QColor(to_qt(colors.trough)));
  palette.setColor(QPalette::Highlight, QColor(to_qt(colors.bar)));
  bar.setPalette(palette);
}

}  // namespace corvane::theme
