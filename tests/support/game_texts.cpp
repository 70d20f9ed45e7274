#include "tests/support/game_texts.h"

#include <QFontMetrics>
#include <QImage>
#include <QLinearGradient>
#include <QPainter>
#include <algorithm>

namespace corvane::testing_support {
namespace {

class Artist {
 public:
  explicit Artist(std::mt19937& random) : random_(random) {}

  GameText bar() { return bar(bar_text()); }
  GameText low_bar() { return bar(QString::number(chance(2) ? number(0, 9) : number(10, 99))); }

  GameText bar(const QString& text) {
    const QFont font = any_font(12, 18);
    QImage image = sheet_for(text, font);
    if (chance(2)) {
      const QColor colour =
          pick<QColor>({QColor(170, 20, 20), QColor(20, 60, 200), QColor(30, 130, 40), QColor(150, 110, 10)});
      image.fill(colour.darker(400));
      QLinearGradient shine(0, 0, 0, image.height());
      shine.setColorAt(0, colour.lighter(130));
      shine.setColorAt(1, colour.darker(160));
      QPainter(&image).fillRect(0, 0, image.width() * number(30, 100) / 100, image.height(), shine);
    } else {
      paint_world(image);
    }
    return finish(image, font,
                  {{text, {number(3, 7), QFontMetrics(font).ascent() + number(1, 3)}, Qt::white}});
  }

  GameText message() {
    const QString text = message_text();
    const QFont font = any_font(12, 18);
    QImage image = sheet_for(text, font);
    paint_world(image);
    return finish(image, font,
                  {{text, {number(3, 7), QFontMetrics(font).ascent() + number(1, 3)}, any_colour()}});
  }

  GameText chat_box(GameTextPlace place) {
    QImage image(600, 300, QImage::Format_RGB32);
    place == GameTextPlace::OpenChat ? paint_ground(image) : paint_world(image);
    const QFont font = any_font(13, 16);
    const int line_height = font.pixelSize() + 7;
    std::vector<Label> labels;
    for (int y = 4; y + line_height < image.height(); y += line_height) {
      labels.push_back({message_text(), {8, y + font.pixelSize()}, any_colour()});
    }
    return finish(image, font, labels);
  }

  GameText world() {
    QImage image(1024, 600, QImage::Format_RGB32);
    paint_world(image);
    const QFont font = any_font(12, 18);
    std::vector<Label> labels;
    for (int row = 0; row < 10; ++row) {
      for (int half = 0; half < 2; ++half) {
        if (chance(3)) continue;
        const QString text = chance(3) ? message_text() : pick(chance(2) ? NAMES : MONSTERS);
        const int room = std::max(6, 500 - QFontMetrics(font).horizontalAdvance(text));
        labels.push_back({text, {half * 512 + number(5, room), row * 60 + number(20, 50)}, any_colour()});
      }
    }
    return finish(image, font, labels);
  }

 private:
  struct Label {
    QString text;
    QPoint place;
    QColor colour;
  };

  inline static const std::vector<QString> NAMES{"小明",     "大雄",   "靜香", "Kevin",  "黑騎士", "冰雪女王",
                                                 "火焰巨龍", "風之子", "月光", "龍戰士", "阿華"};
  inline static const std::vector<QString> MONSTERS{"哥布林", "野狼",     "史萊姆",
                                                    "骷髏兵", "狂暴石魔", "食人妖精"};
  inline static const std::vector<QString> ITEMS{"銀鑰匙",   "強化卷軸", "治療藥水", "鐵劍",
                                                 "魔法戒指", "回城卷軸", "龍鱗盔甲"};
  inline static const std::vector<QString> SAYINGS{
      "寶箱掉了什麼東西", "有需要請密",     "我先下線了掰掰",        "請問傳送點在哪裡",
      "晚上八點打副本",   "誰可以幫我打王", "練功缺補師 LV 40 以上", "便宜賣盾牌快來看"};

  int number(int low, int high) { return std::uniform_int_distribution(low, high)(random_); }
  bool chance(int one_in) { return number(1, one_in) == 1; }
  template <typename T>
  T pick(const std::vector<T>& choice) {
    return choice[std::size_t(number(0, int(choice.size()) - 1))];
  }

  QString bar_text() {
    const QString value = QString("%1/%2").arg(number(100, 9999)).arg(number(1000, 9999));
    return pick<QString>({value, "HP " + value, "MP " + value, "體力 " + value, "魔力 " + value,
                          QString("LV.%1").arg(number(1, 99)),
                          QString("EXP %1.%2%").arg(number(0, 99)).arg(number(10, 99)),
                          QString("金幣 %1").arg(number(100, 99999))});
  }

  QString message_text() {
    return pick<QString>(
        {QString("[系統] 伺服器將於 %1 分鐘後維護。").arg(number(1, 30)), pick(NAMES) + " 已離開隊伍。",
         pick(MONSTERS) + QString("攻擊了你，損失 %1 點體力。").arg(number(1, 99)),
         "背包已滿，無法撿取物品。", "獲得物品：" + pick(ITEMS) + QString(" x%1").arg(number(1, 20)),
         QString("恭喜你升到 %1 級！").arg(number(2, 90)), "裝備強化失敗，" + pick(ITEMS) + "已損壞。",
         QString("你得到了 %1 金幣。").arg(number(10, 9999)),
         QString("你獲得了 %1 點經驗值。").arg(number(10, 9999)), "你已經死亡，是否要復活？",
         "[" + pick<QString>({"公會", "隊伍", "世界", "密語"}) + "] " + pick(NAMES) + "：" + pick(SAYINGS)});
  }

  QFont any_font(int smallest, int largest) {
    QFont font(
        pick<QString>({"Noto Sans CJK TC", "Noto Serif CJK TC", "AR PL UMing TW", "WenQuanYi Zen Hei"}));
    font.setPixelSize(number(smallest, largest));
    font.setBold(chance(4));
    if (chance(4)) font.setStyleStrategy(QFont::NoAntialias);
    return font;
  }

  QColor any_colour() {
    return pick<QColor>({Qt::white, Qt::yellow, QColor(120, 255, 120), QColor(255, 160, 200),
                         QColor(140, 210, 255), QColor(255, 170, 70), QColor(230, 230, 230),
                         QColor(255, 60, 60)});
  }

  QImage sheet_for(const QString& text, const QFont& font) {
    const QFontMetrics metrics(font);
    return {metrics.horizontalAdvance(text) + number(10, 40), metrics.height() + number(2, 6),
            QImage::Format_RGB32};
  }

  void paint_world(QImage& image) {
    const auto ground = [this] { return QColor(number(20, 120), number(20, 120), number(20, 110)); };
    QLinearGradient light(0, 0, image.width(), image.height());
    light.setColorAt(0, ground());
    light.setColorAt(1, ground());
    QPainter painter(&image);
    painter.fillRect(image.rect(), light);
    if (chance(2)) {  // grass, stones, water
      const int grain = pick<int>({3, 6, 12});
      QImage noise(image.width() / grain + 2, image.height() / grain + 2, QImage::Format_RGB32);
      for (int y = 0; y < noise.height(); ++y) {
        for (int x = 0; x < noise.width(); ++x)
          noise.setPixel(x, y, qRgb(number(0, 160), number(0, 160), number(0, 160)));
      }
      painter.setOpacity(number(3, 8) / 10.0);
      painter.drawImage(0, 0,
                        noise.scaled(noise.size() * grain, Qt::IgnoreAspectRatio, Qt::SmoothTransformation));
      painter.setOpacity(1);
    }
    if (chance(2)) painter.fillRect(image.rect(), QColor(0, 0, 0, number(60, 190)));
  }

  // With strokes and edges as thin and nearly as bright as letters.
  void paint_ground(QImage& image) {
    QPainter painter(&image);
    const auto any_point = [&] { return QPoint(number(0, image.width()), number(0, image.height())); };
    if (chance(3)) {  // a wall
      const int width = number(18, 40), height = number(9, 18), joints = number(90, 150);
      painter.fillRect(image.rect(), QColor(joints, joints, joints * 9 / 10));
      for (int y = 0; y < image.height(); y += height) {
        for (int x = -number(0, width); x < image.width(); x += width) {
          const int stone = number(40, 110);
          painter.fillRect(x, y, width - 1, height - 1, QColor(stone + number(0, 25), stone, stone * 8 / 10));
        }
      }
      return;
    }
    const bool grass = chance(2);
    painter.fillRect(image.rect(), QColor(30, 50, 25));
    for (int i = 0; i < image.width() * image.height() / 50; ++i) {
      const int light = number(30, chance(6) ? 190 : 130);
      const QColor colour(light * number(5, 10) / 10, light, light * number(2, 8) / 10);
      const QPoint place = any_point();
      painter.setPen(grass ? QPen(colour) : Qt::NoPen);
      painter.setBrush(colour);
      if (grass) {
        painter.drawLine(place, place + QPoint(number(-4, 4), -number(3, 10)));
      } else {
        painter.drawEllipse(place, number(1, 7), number(1, 5));
      }
    }
  }

  GameText finish(QImage& image, const QFont& font, const std::vector<Label>& labels) {
    GameText result;
    QPainter painter(&image);
    painter.setFont(font);
    const int edge = number(0, 2);  // none, a shadow, an outline
    for (const Label& label : labels) {
      painter.setPen(Qt::black);
      for (int x = -1; x <= 1; ++x) {
        for (int y = -1; y <= 1; ++y) {
          if (edge == 2 || (edge == 1 && x == 1 && y == 1))
            painter.drawText(label.place + QPoint(x, y), label.text);
        }
      }
      painter.setPen(label.colour);
      painter.drawText(label.place, label.text);
      result.lines.push_back(label.text.toStdString());
    }
    painter.end();

    result.picture = Picture(image.width(), image.height(), 3);
    const QImage pixels = image.convertToFormat(QImage::Format_BGR888);
    for (int y = 0; y < image.height(); ++y) {
      std::copy_n(pixels.constScanLine(y), result.picture.stride(), result.picture.row(y));
    }
    return result;
  }

  std::mt19937& random_;
};

}  // namespace

GameText draw_game_text(GameTextPlace place, std::mt19937& random) {
  Artist artist(random);
  switch (place) {
    case GameTextPlace::Bar:
      return artist.bar();
    case GameTextPlace::LowBar:
      return artist.low_bar();
    case GameTextPlace::Message:
      return artist.message();
    case GameTextPlace::ChatBox:
    case GameTextPlace::OpenChat:
      return artist.chat_box(place);
    case GameTextPlace::World:
      return artist.world();
  }
  return {};
}

}  // namespace corvane::testing_support
