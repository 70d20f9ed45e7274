#include "gui/about/about_page.h"

#include "base/text_utils.h"
#include "gui/guard.h"
#include "gui/widgets.h"

namespace corvane {

AboutPage::AboutPage(const PageContext& context, const AboutTexts& texts) {
  QVBoxLayout* layout = make_page_layout(this);
  layout->setContentsMargins(0, 0, 0, 0);
  const auto add_line = [](QLayout* lines, QLabel* label) {
    label->setWordWrap(true);
    lines->addWidget(label);  // first: shown without a parent, it would be a window of its own
    label->setVisible(!label->text().isEmpty());
  };

  QLabel* title = make_label(trim(texts.title));
  QFont large = title->font();
  large.setPointSizeF(large.pointSizeF() * 1.8);
  title->setFont(large);
  add_line(layout, title);
  add_line(layout, make_label(trim(texts.slogan)));

  QGroupBox* version_card = make_card("版本與提醒");
  auto* version_lines = new QVBoxLayout(version_card);
  const std::string version = trim(texts.version);
  add_line(version_lines, make_label("版本：" + (version.empty() ? "-" : version), TextColor::Info));
  add_line(version_lines, make_label(trim(texts.warning), TextColor::Warning));
  layout->addWidget(version_card);

  if (texts.has_website) {
    layout->addWidget(make_btn(
                          "前往官方網站",
                          [&actions = context.actions] {
                            if (const auto& open = actions.about_open_website) {
                              run_guarded("開啟官方網站失敗", open);
                            }
                          },
                          14),
                      0, Qt::AlignLeft);
  }
  layout->addStretch();
}

}  // namespace corvane
