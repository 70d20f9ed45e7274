#include "spare/screen/picture_click.h"

#include <gmock/gmock.h>

#include <QImage>

#include "platform/screen_camera.h"
#include "readiness/sender_bring_up.h"
#include "screen/game_picture.h"
#include "tests/practice_game/game_client.h"
#include "tests/support/recording_sender.h"
#include "tests/support/temp_folder.h"

namespace corvane {
namespace {

using testing::ElementsAre;

TEST(PictureClick, FindsAPictureInTheGameAndClicksItsMiddle) {
  GameClient client(GameOptions{.width = 640, .height = 480});
  const auto game = measure_window(client.window());
  ASSERT_TRUE(game);
  platform::ScreenCamera camera;
  const PictureTools tools{.find = find_picture, .take_picture = [&](const WindowRecord& window) {
                             return take_game_picture(camera, window);
                           }};

  const testing_support::TempFolder folder;
  const std::filesystem::path folders[] = {folder.path() / "nowhere", folder.path()};
  ConfigManager settings(folder.write(
      "tarnwick.yaml", "text_click: {scan_timeout_ms: 100, template: {image_path: ' chat.png '}}"));
  const auto click = [&](InputSender* sender) {
    return click_picture(settings, folders, *game, sender, tools);
  };
  const auto sender = init_sendinput_sender().sender;
  EXPECT_EQ(click(sender.get()), "送出失敗：找不到模板圖片");

  const PixelRect hint{14, 450, 61, 22};  // at the lower edge, "按 Enter"
  const Picture shown = tools.take_picture(*game).cut(hint);
  const QImage image(shown.row(0), shown.width(), shown.height(), int(shown.stride()), QImage::Format_BGR888);
  ASSERT_TRUE(image.save(QString::fromStdString(folder.path() / "chat.png")));
  RecordingSender refusing;
  refusing.close();
  EXPECT_EQ(click(&refusing), "送出失敗：標準輸入模式 滑鼠點擊失敗");
  EXPECT_EQ(click(sender.get()), "已送出");
  ASSERT_TRUE(client.wait_for_count("click", 1));
  EXPECT_THAT(client.steps(), ElementsAre("click 44,461"));

  EXPECT_EQ(click(nullptr), "送出失敗：高相容輸入模式 初始化失敗");
  QImage(30, 20, QImage::Format_RGB32).save(QString::fromStdString(folder.path() / "chat.png"));
  EXPECT_EQ(click(sender.get()), "送出失敗：找不到模板");
  settings.set("text_click.template.image_path", ConfigValue());
  EXPECT_EQ(click(sender.get()), "送出失敗：模板圖片未設定");
}

}  // namespace
}  // namespace corvane
