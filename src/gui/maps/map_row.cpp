#include "gui/maps/map_row.h"

#include <fmt/format.h>

#include <QCoreApplication>
#include <QHBoxLayout>
#include <utility>

#include "base/paths.h"
#include "features/maps/map_files.h"
#include "gui/maps/map_viewer.h"
#include "gui/widgets.h"
#include "log/logger.h"

namespace corvane {
namespace {

constexpr int BUTTON_WIDTH = 6;
constexpr int STATUS_POINTS = 8;

}  // namespace

MapRow::MapRow(MapService service, GameMap map, std::filesystem::path file)
    : QGroupBox(to_qt(map.name)),
      service_(std::move(service)),
      map_(std::move(map)),
      file_(std::move(file)),
      status_(new StatusLine),
      download_button_(make_btn(
          "下載", [this] { download(); }, BUTTON_WIDTH)),
      open_button_(make_btn(
          "開啟", [this] { open(); }, BUTTON_WIDTH)),
      delete_button_(make_btn(
          "刪除", [this] { remove(); }, BUTTON_WIDTH)) {
  QFont small = status_->font();
  small.setPointSize(STATUS_POINTS);
  status_->setFont(small);
  // Room for a failure, so that nothing moves when it comes.
  status_->setMinimumHeight(2 * status_->fontMetrics().lineSpacing());
  setAccessibleName(title());

  auto* layout = new QHBoxLayout(this);
  layout->setContentsMargins(8, 8, 8, 8);
  layout->setSpacing(4);
  layout->addWidget(status_, 1);
  for (QPushButton* button : {download_button_, open_button_, delete_button_}) {
    button->setAccessibleName(button->text() + " " + title());
    layout->addWidget(button);
  }
  refresh();

  // The program may end without taking its window apart.
  connect(qApp, &QCoreApplication::aboutToQuit, this, [this] { download_.reset(); });
}

MapRow::State MapRow::state() const {
  if (download_) return State::Downloading;
  return is_file(file_) ? State::Present : State::Absent;
}

void MapRow::refresh(const std::optional<Status>& status) {
  const State now = state();
  download_button_->setEnabled(now == State::Absent);
  open_button_->setEnabled(now == State::Present);
  delete_button_->setEnabled(now == State::Present);
  status_->show_status(status.value_or(muted(describe_map(file_))));
}

void MapRow::download() {
  if (map_.file_id.empty()) {
    refresh(danger("下載失敗：尚未設定地圖檔案，設定方法請見 README"));
    return;
  }
  download_ = std::make_unique<MapDownload>(
      service_, map_, file_,
      MapDownload::Listener{
          .progress =
              [this](qint64 received, qint64 total) {
                refresh(muted(fmt::format("下載中... {}%", received * 100 / total)));
              },
          .done =
              [this](const std::optional<std::string>& failure) {
                download_.reset();
                failure ? refresh(danger(*failure)) : refresh();
              },
      });
  refresh(muted("下載中..."));
}

void MapRow::open() {
  try {
    (new MapViewer(*window(), map_.name, file_))->show();
  } catch (...) {
    logging::root.exception("開啟地圖失敗：{}", map_.name);
  }
}

void MapRow::remove() {
  delete_map(file_);
  refresh();
}

}  // namespace corvane
