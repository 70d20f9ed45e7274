#include "src/gui/about_page.h"

#include <QVBoxLayout>

#include "src/gui/widgets.h"
#include "src/text_utils.h"

namespace corvane {

AboutPage::AboutPage(const AboutTexts& texts) {
  auto* layout = new QVBoxLayout(this);
  layout->setContentsMargins(0, 16, 0, 0);
  const auto add_line = [&](QLabel* label) {
    label->setWordWrap(true);
    label->setVisible(!label->text().isEmpty());
    layout->addWidget(label);
  };

  QLabel* title = make_label(trim(texts.title));
  QFont large = title->font();
  large.setPointSizeF(large.pointSizeF() * 1.8);
  large.setBold(true);
  title->setFont(large);
  add_line(title);
  add_line(make_label(trim(texts.slogan)));
  const std::string version = trim(texts.version);
  add_line(make_label(version.empty() ? "" : "版本 " + version, TextColor::Muted));
  layout->addSpacing(12);
  add_line(make_label(trim(texts.warning), TextColor::Danger));
  layout->addStretch();
}

}  // namespace corvane
