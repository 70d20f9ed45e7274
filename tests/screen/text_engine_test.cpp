#include <gmock/gmock.h>

#include <QGuiApplication>
#include <QImage>
#include <QPainter>
#include <random>
#include <stdexcept>

#include "screen/text_engine_settings.h"
#include "tests/support/temp_folder.h"

// Reads with the real engine, from the module as the program opens it.
namespace corvane {
namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::Field;
using testing::HasSubstr;
using testing::IsEmpty;

struct Text {
  const char* text;
  QPoint place;  // of its baseline
  QColor colour;
};

// Each text with a shadow.
Picture draw(QImage ground, const std::vector<Text>& texts, int font_size = 16) {
  QPainter painter(&ground);
  QFont font("Noto Sans CJK TC");
  font.setPixelSize(font_size);
  painter.setFont(font);
  for (const Text& text : texts) {
    painter.setPen(Qt::black);
    painter.drawText(text.place + QPoint(1, 1), text.text);
    painter.setPen(text.colour);
    painter.drawText(text.place, text.text);
  }
  painter.end();
  Picture picture(ground.width(), ground.height(), 3);
  const QImage pixels = ground.convertToFormat(QImage::Format_BGR888);
  for (int y = 0; y < picture.height(); ++y) {
    std::copy_n(pixels.constScanLine(y), picture.stride(), picture.row(y));
  }
  return picture;
}

Picture draw(int width, int height, const std::vector<Text>& texts, int font_size = 16) {
  QImage ground(width, height, QImage::Format_RGB32);
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x)
      ground.setPixel(x, y, qRgb(40 + (x * 7 + y * 13) % 50, 70, 30 + (x ^ y) % 60));
  }
  return draw(ground, texts, font_size);
}

// Meadow, with blades as bright and thin as letters.
QImage grass(int width, int height) {
  QImage ground(width, height, QImage::Format_RGB32);
  ground.fill(QColor(20, 50, 18));
  QPainter painter(&ground);
  std::minstd_rand random(7);
  const auto below = [&](int limit) { return int(random() % unsigned(limit)); };
  for (int i = 0; i < width * height / 40; ++i) {
    const int light = 60 + below(120);
    painter.setPen(QColor(light * 3 / 4, light, light / 3));
    const QPoint foot(below(width), below(height));
    painter.drawLine(foot, foot + QPoint(below(9) - 4, -3 - below(7)));
  }
  return ground;
}

OpenedTextEngine open(const std::string& ocr = "{}") {
  const testing_support::TempFolder folder;
  return open_text_engine(ConfigManager(folder.write("s.yaml", "screen_info: {ocr: " + ocr + "}\n")), {},
                          {VISION_MODULE});
}

testing::Matcher<OcrLine> reads(const std::string& text) {
  return Field(&OcrLine::text, text);
}

TEST(TextEngine, ReadsLinesOfSeveralColoursWhereverTheyStand) {
  const auto opened = open();
  ASSERT_TRUE(opened.engine) << opened.error;
  const auto lines = opened.engine->read(draw(700, 200,
                                              {{"HP 8850/8872", {20, 30}, Qt::white},
                                               {"你得到了 4857 金幣。", {400, 90}, Qt::yellow},
                                               {"你已經死亡", {20, 130}, QColor(225, 225, 225)},
                                               {"背包已滿", {150, 170}, QColor(140, 210, 255)}}),
                                         {});
  ASSERT_THAT(lines, ElementsAre(reads("HP 8850/8872"), reads("你得到了 4857 金幣。"), reads("你已經死亡"),
                                 reads("背包已滿")));
  for (const OcrLine& line : lines) EXPECT_THAT(line.score, AllOf(testing::Gt(0.5), testing::Le(1.0)));
  EXPECT_NEAR(lines[1].box.left, 400, 4);
  EXPECT_NEAR(lines[1].box.top, 77, 4);
  EXPECT_NEAR(lines[1].box.bottom, 92, 4);
}

TEST(TextEngine, KeepsTheWordBeforeASmallNumber) {
  const auto opened = open();
  ASSERT_TRUE(opened.engine) << opened.error;
  EXPECT_THAT(opened.engine->read(draw(200, 40, {{"魔力 5652/1329", {21, 25}, Qt::white}}, 15), {}),
              ElementsAre(Field(&OcrLine::text, testing::EndsWith("力 5652/1329"))));
}

TEST(TextEngine, ReadsALoneNumberOnABar) {
  const auto opened = open();
  ASSERT_TRUE(opened.engine) << opened.error;
  QImage bar(200, 30, QImage::Format_RGB32);
  bar.fill(QColor("#8c1c1c"));
  const auto read = [&](const char* number, int font_size) {
    return opened.engine->read(draw(bar, {{number, {90, 21}, Qt::white}}, font_size), {});
  };
  for (const char* number : {"1", "4", "7", "11", "17", "71", "77"}) {
    EXPECT_THAT(read(number, 16), ElementsAre(reads(number)));
  }
  EXPECT_THAT(read("72", 18), ElementsAre(reads("72")));
  EXPECT_THAT(opened.engine->read(draw(bar, {}), {}), IsEmpty());
}

TEST(TextEngine, TellsTextFromGrass) {
  const auto opened = open();
  ASSERT_TRUE(opened.engine) << opened.error;
  const auto shown = [&](const std::vector<Text>& texts) {
    std::vector<OcrLine> lines = opened.engine->read(draw(grass(500, 120), texts), {});
    std::erase_if(lines, [](const OcrLine& line) { return line.score < 0.55; });
    return lines;
  };
  EXPECT_THAT(shown({}), IsEmpty());
  EXPECT_THAT(shown({{"你得到了 4857 金幣。", {20, 30}, Qt::yellow},
                     {"野狼攻擊了你", {20, 60}, Qt::white},
                     {"HP 8850/8872", {20, 90}, QColor(140, 210, 255)}}),
              ElementsAre(reads("你得到了 4857 金幣。"), reads("野狼攻擊了你"), reads("HP 8850/8872")));
}

TEST(TextEngine, ReadsOnlyWhatIsNotKnown) {
  const auto opened = open();
  ASSERT_TRUE(opened.engine) << opened.error;
  const Picture picture =
      draw(400, 90, {{"HP 8850/8872", {20, 30}, Qt::white}, {"MP 654/2793", {20, 70}, Qt::white}});
  EXPECT_THAT(opened.engine->read_beside({{20, 10, 100, 35}}, picture, {}),
              ElementsAre(reads("MP 654/2793")));
  EXPECT_THAT(opened.engine->read(picture, {}), ElementsAre(reads("HP 8850/8872"), reads("MP 654/2793")));
}

TEST(TextEngine, FindsNoTextWhereNoneIs) {
  const auto opened = open();
  ASSERT_TRUE(opened.engine) << opened.error;
  EXPECT_THAT(opened.engine->read(draw(300, 100, {}), {}), IsEmpty());
  EXPECT_THAT(opened.engine->read({}, {}), IsEmpty());
  EXPECT_THAT(opened.engine->read(Picture(1, 1, 3), {}), IsEmpty());
  EXPECT_THAT(opened.engine->read(Picture(40, 3, 1), {}), IsEmpty());
}

TEST(TextEngine, StopsBetweenLinesAndForgetsTheHalfReadPicture) {
  const auto opened = open("{rec_lang_type: en, rapidocr_params: {no_such_thing: 1}}");
  ASSERT_TRUE(opened.engine) << opened.error;
  const Picture picture = draw(200, 40, {{"MP 654/2793", {20, 25}, Qt::white}});
  std::stop_source stop;
  stop.request_stop();
  EXPECT_THAT(opened.engine->read(picture, stop.get_token()), IsEmpty());
  EXPECT_THAT(opened.engine->read(picture, {}), ElementsAre(reads("MP 654/2793")));
}

TEST(TextEngine, TellsOfMissingLanguageData) {
  const auto opened = open();
  ASSERT_TRUE(opened.vision) << opened.error;
  try {
    opened.vision->make_text_engine({.language = "klingon", .variables = {}});
    FAIL() << "started without data";
  } catch (const std::exception& error) {
    EXPECT_THAT(error.what(), HasSubstr("klingon"));
  }
}

}  // namespace
}  // namespace corvane

int main(int argc, char** argv) {
  testing::InitGoogleMock(&argc, argv);
  qputenv("QT_QPA_PLATFORM", "offscreen");
  const QGuiApplication application(argc, argv);
  return RUN_ALL_TESTS();
}
