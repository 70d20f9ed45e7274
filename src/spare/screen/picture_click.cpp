#include "spare/screen/picture_click.h"

#include <QImage>
#include <algorithm>
#include <stdexcept>

#include "base/paths.h"
#include "game/fixed_point_click.h"
#include "input/backend_names.h"
#include "settings/lenient_values.h"

namespace corvane {
namespace {

using std::chrono::milliseconds;

ScreenScan read_scan(const ConfigManager& settings) {
  const auto read = [&settings](std::string_view name, milliseconds fallback) {
    return click_time_setting(settings, "template", name, fallback);
  };
  const ClickTiming click;
  return {.timeout = std::max(milliseconds(500), read("scan_timeout_ms", milliseconds(5000))),
          .interval = read("scan_interval_ms", milliseconds(250)),
          .click = {.move_settle = read("move_settle_ms", click.move_settle),
                    .hold = read("click_hold_ms", click.hold)}};
}

// In colours, whatever the file's format.
Picture load_picture(const std::filesystem::path& file) {
  const QImage image = QImage(QString::fromStdString(file.string())).convertToFormat(QImage::Format_BGR888);
  if (image.isNull()) throw std::runtime_error("unreadable picture: " + file.string());
  Picture picture(image.width(), image.height(), 3);
  for (int y = 0; y < image.height(); ++y) {
    std::copy_n(image.constScanLine(y), picture.stride(), picture.row(y));
  }
  return picture;
}

}  // namespace

std::string click_picture(const ConfigManager& settings, std::span<const std::filesystem::path> folders,
                          const WindowRecord& game, InputSender* sender, const PictureTools& tools,
                          const std::stop_token& stop) {
  const std::string backend = to_product_backend_label(sender ? sender->backend_label() : "Interception");
  if (!sender) return "送出失敗：" + backend + " 初始化失敗";
  const std::string wanted = read_entry(settings.get("text_click.template.image_path", {}));
  if (wanted.empty()) return "送出失敗：模板圖片未設定";
  const auto folder =
      std::ranges::find_if(folders, [&](const auto& candidate) { return is_file(candidate / wanted); });
  if (folder == folders.end()) return "送出失敗：找不到模板圖片";
  if (!tools.find) return "送出失敗：缺少模板比對相依套件";

  const bool grey = read_truth(settings.get("text_click.template.grayscale", true));
  const Picture picture = load_picture(*folder / wanted);
  const FindPlace find = [&](const Picture& shown) -> std::optional<PicturePlace> {
    const auto box = tools.find(shown, picture, grey);
    if (!box) return std::nullopt;
    return PicturePlace{box->x + box->width / 2.0, box->y + box->height / 2.0};
  };
  return click_when_found(game, read_scan(settings), tools.take_picture, find, *sender, stop,
                          {"送出失敗：找不到模板", "送出失敗：" + backend + " 滑鼠點擊失敗"});
}

}  // namespace corvane
