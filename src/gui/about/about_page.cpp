#include "gui/about/about_page.h"

#include <QMouseEvent>
#include <utility>

#include "base/text_utils.h"
#include "gui/guard.h"
#include "gui/widgets.h"

namespace corvane {
namespace {

constexpr int TITLE_POINTS = 12;
constexpr int HEADING_POINTS = 10;
constexpr std::string_view FEATURES_TITLE = "主要功能";

QLabel* make_heading(int points, std::string_view text = {}) {
  QLabel* heading = make_label(text);
  QFont font = heading->font();
  font.setPointSize(points);
  font.setBold(true);
  heading->setFont(font);
  return heading;
}

class VersionLine : public QLabel {
 public:
  VersionLine(std::string_view text, std::function<void()> clicked)
      : QLabel(to_qt(text)), clicked_(std::move(clicked)) {
    setTextFormat(Qt::PlainText);
    set_label_color(this, TextColor::Info);
  }

 protected:
  void mousePressEvent(QMouseEvent* event) override {
    if (event->button() == Qt::LeftButton) run_guarded("開啟開發者資訊失敗", clicked_);
  }
  // Every second one of quick clicks.
  void mouseDoubleClickEvent(QMouseEvent* event) override { mousePressEvent(event); }

 private:
  std::function<void()> clicked_;
};

QLabel* wrapped(QLabel* label) {
  label->setWordWrap(true);
  return label;
}

std::string bullet_list(const std::vector<std::string>& features) {
  std::string list;
  for (const std::string& feature : features) {
    if (const std::string name = trim(feature); !name.empty()) list += (list.empty() ? "• " : "\n• ") + name;
  }
  return list.empty() ? "• 快速記憶地點" : list;
}

}  // namespace

AboutPage::AboutPage(const AboutTexts& texts, std::function<void()> version_clicked)
    : title_(make_heading(TITLE_POINTS)),
      description_(wrapped(make_label(""))),
      features_title_(make_heading(HEADING_POINTS, FEATURES_TITLE)),
      features_(wrapped(make_label(bullet_list({})))),
      coming_soon_block_(new QWidget(this)),
      coming_soon_(wrapped(make_label(""))) {
  QVBoxLayout* layout = make_page_layout(this);
  layout->setContentsMargins(0, 0, 0, 0);
  const auto add_block = [layout](std::initializer_list<QWidget*> widgets) {
    auto* block = new QVBoxLayout;
    for (QWidget* widget : widgets) block->addWidget(widget);
    layout->addLayout(block);
  };
  add_block({title_, description_});

  auto* separator = new QFrame;
  separator->setFrameStyle(QFrame::HLine | QFrame::Sunken);
  auto* coming_soon_lines = new QVBoxLayout(coming_soon_block_);
  coming_soon_lines->setContentsMargins(0, 0, 0, 0);
  coming_soon_lines->addWidget(separator);
  coming_soon_lines->addWidget(make_label("即將推出", TextColor::Muted));
  coming_soon_lines->addWidget(coming_soon_);
  add_block({features_title_, features_, coming_soon_block_});

  QGroupBox* version_card = make_card("版本與提醒");
  auto* version_lines = new QVBoxLayout(version_card);
  const std::string version = trim(texts.version);
  version_lines->addWidget(
      new VersionLine("版本：" + (version.empty() ? "-" : version), std::move(version_clicked)));
  version_lines->addWidget(wrapped(make_label(trim(texts.warning), TextColor::Warning)));
  layout->addWidget(version_card);

  if (!texts.contact_email.empty() || texts.open_website) {
    QGroupBox* contact_card = make_card("聯絡方式");
    auto* contact_lines = new QVBoxLayout(contact_card);
    if (!texts.contact_email.empty()) {
      QLabel* contact = make_label("聯絡信箱：" + texts.contact_email, TextColor::Muted);
      contact->setTextInteractionFlags(Qt::TextSelectableByMouse);
      contact_lines->addWidget(contact);
    }
    if (texts.open_website) {
      const auto open = [action = texts.open_website] { run_guarded("開啟官方網站失敗", action); };
      contact_lines->addWidget(make_btn("前往官方網站", open, 14), 0, Qt::AlignHCenter);
    }
    layout->addWidget(contact_card);
  }
  layout->addStretch();
  show_content(texts.content);
}

void AboutPage::show_content(const AboutContent& content) {
  if (content.title) title_->setText(to_qt(trim(*content.title)));
  if (content.description) description_->setText(to_qt(trim(*content.description)));
  if (content.features_title) {
    const std::string title = trim(*content.features_title);
    features_title_->setText(to_qt(title.empty() ? FEATURES_TITLE : title));
  }
  if (content.features) features_->setText(to_qt(bullet_list(*content.features)));
  if (content.coming_soon) coming_soon_->setText(to_qt(trim(*content.coming_soon)));
  coming_soon_block_->setVisible(!coming_soon_->text().isEmpty());
}

}  // namespace corvane
