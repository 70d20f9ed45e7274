#include "gui/theme.h"

#include <QApplication>
#include <QPainter>
#include <QPalette>
#include <QProxyStyle>
#include <QStyleFactory>
#include <QStyleOption>

namespace corvane::theme {
namespace {

// Room around the tabs and their labels, in pixels.
constexpr int TAB_ROW_INSET = 6;
constexpr int TAB_ROW_TOP = 4;
constexpr int TAB_PADDING_X = 14;
constexpr int TAB_PADDING_Y = 7;

class PanelStyle : public QProxyStyle {
 public:
  PanelStyle() : QProxyStyle(QStyleFactory::create("Fusion")) {}

  int pixelMetric(PixelMetric metric, const QStyleOption* option, const QWidget* widget) const override {
    if (metric == PM_TabBarTabHSpace) return 2 * TAB_PADDING_X;
    if (metric == PM_TabBarTabVSpace) return 2 * TAB_PADDING_Y;
    return QProxyStyle::pixelMetric(metric, option, widget);
  }

  QSize sizeFromContents(ContentsType type, const QStyleOption* option, const QSize& contents,
                         const QWidget* widget) const override {
    const QSize size = QProxyStyle::sizeFromContents(type, option, contents, widget);
    return type == CT_TabWidget ? size + QSize(0, TAB_ROW_TOP) : size;
  }

  // A card's title stands out; a bold font on the card itself would pass on to all that is in it.
  void drawComplexControl(ComplexControl control, const QStyleOptionComplex* option, QPainter* painter,
                          const QWidget* widget) const override {
    const auto* card = qstyleoption_cast<const QStyleOptionGroupBox*>(option);
    if (control != CC_GroupBox || card == nullptr) {
      return QProxyStyle::drawComplexControl(control, option, painter, widget);
    }
    QFont font = painter->font();
    font.setWeight(QFont::DemiBold);
    QStyleOptionGroupBox titled = *card;
    titled.fontMetrics = QFontMetrics(font);
    painter->save();
    painter->setFont(font);
    QProxyStyle::drawComplexControl(control, &titled, painter, widget);
    painter->restore();
  }

  // The usual mark of the focus is an edge in the highlight's colour: a button of that colour needs another.
  void drawControl(ControlElement element, const QStyleOption* option, QPainter* painter,
                   const QWidget* widget) const override {
    QProxyStyle::drawControl(element, option, painter, widget);
    constexpr State FOCUSED = State_HasFocus | State_KeyboardFocusChange;
    const QColor text = option->palette.color(QPalette::ButtonText);
    if (element != CE_PushButton || (option->state & FOCUSED) != FOCUSED ||
        text != option->palette.color(QPalette::HighlightedText)) {
      return;
    }
    constexpr int INSIDE_THE_EDGE = 2;
    painter->save();
    painter->setPen(text);
    painter->drawRect(
        option->rect.adjusted(INSIDE_THE_EDGE, INSIDE_THE_EDGE, -INSIDE_THE_EDGE - 1, -INSIDE_THE_EDGE - 1));
    painter->restore();
  }

  QRect subElementRect(SubElement element, const QStyleOption* option, const QWidget* widget) const override {
    const QRect rect = QProxyStyle::subElementRect(element, option, widget);
    switch (element) {
      case SE_TabWidgetTabBar:
        return rect.translated(TAB_ROW_INSET, TAB_ROW_TOP);
      case SE_TabWidgetTabPane:
      case SE_TabWidgetTabContents:
        return rect.adjusted(0, TAB_ROW_TOP, 0, 0);
      default:
        return rect;
    }
  }
};

// The meaning colours of texts need a light ground, whatever the desktop prefers.
QPalette light_palette() {
  QPalette palette(QColor("#F3F4F6"));
  palette.setColor(QPalette::Window, QColor("#F6F7F9"));
  palette.setColor(QPalette::Base, Qt::white);
  palette.setColor(QPalette::Text, QColor("#1F2328"));
  palette.setColor(QPalette::WindowText, QColor("#1F2328"));
  palette.setColor(QPalette::ButtonText, QColor("#1F2328"));
  palette.setColor(QPalette::Highlight, QColor("#1B6CA8"));
  palette.setColor(QPalette::HighlightedText, Qt::white);
  for (const auto role : {QPalette::Text, QPalette::WindowText, QPalette::ButtonText}) {
    palette.setColor(QPalette::Disabled, role, QColor("#9AA1A9"));
  }
  // A locked entry without a text looks locked, too.
  palette.setColor(QPalette::Disabled, QPalette::Base, QColor("#F3F4F6"));
  return palette;
}

}  // namespace

void apply() {
  QApplication::setStyle(new PanelStyle);
  QApplication::setPalette(light_palette());
  // The Taiwanese forms of the characters come first; without a choice many systems show Japanese ones.
  QFont font;
  font.setFamilies({"Noto Sans CJK TC", "Noto Sans TC", "Microsoft JhengHei", "Noto Color Emoji"});
  font.setPointSize(10);
  QApplication::setFont(font);
}

}  // namespace corvane::theme
