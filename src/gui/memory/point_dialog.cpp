#include "gui/memory/point_dialog.h"

#include <QCheckBox>
#include <QDialog>
#include <QScreen>
#include <QScrollArea>
#include <QVBoxLayout>
#include <algorithm>
#include <utility>

#include "gui/memory/one_click_selection.h"
#include "gui/widgets.h"

namespace corvane {
namespace {

struct PointBox {
  int index;
  QCheckBox* box;
};

std::set<int> ticked(const std::vector<PointBox>& boxes) {
  std::set<int> indices;
  for (const PointBox& point : boxes) {
    if (point.box->isChecked()) indices.insert(point.index);
  }
  return indices;
}

int clamp_to_screen(int position, int length, int screen_length) {
  return screen_length > 0 ? std::max(0, std::min(position, screen_length - length)) : position;
}

}  // namespace

QRect resolve_one_click_selection_dialog_geometry(const QRect& parent, const QSize& screen) {
  const int width = std::max(1, parent.width());
  const int height = std::max(1, parent.height());
  return {clamp_to_screen(parent.x(), width, screen.width()),
          clamp_to_screen(parent.y() + height, height, screen.height()), width, height};
}

void open_point_dialog(QWidget* parent, const std::vector<std::string>& options,
                       const std::set<int>& selected,
                       std::function<void(const std::set<int>&, int)> applied) {
  auto* dialog = new QDialog(parent);
  dialog->setAttribute(Qt::WA_DeleteOnClose);
  dialog->setWindowTitle("選擇一鍵記憶座標");
  dialog->setWindowModality(Qt::WindowModal);

  auto* list = new QWidget;
  list->setBackgroundRole(QPalette::Base);
  auto* rows = new QVBoxLayout(list);
  rows->setSpacing(0);
  std::vector<PointBox> boxes;
  for (const std::string& option : options) {
    const std::optional<int> index = extract_one_click_option_index(option);
    if (!index) continue;
    auto* box = new QCheckBox(to_qt(option).replace("&", "&&"));
    box->setChecked(selected.empty() || selected.contains(*index));
    rows->addWidget(box);
    boxes.push_back({*index, box});
  }
  rows->addStretch();
  auto* scroll = new QScrollArea;
  scroll->setWidgetResizable(true);
  scroll->setWidget(list);

  const auto set_all = [boxes](bool checked) {
    for (const PointBox& point : boxes) point.box->setChecked(checked);
  };
  auto* actions = new QHBoxLayout;
  actions->addStretch();
  actions->addWidget(make_btn(
      "全選", [set_all] { set_all(true); }, 8));
  actions->addWidget(make_btn(
      "全不選", [set_all] { set_all(false); }, 8));
  actions->addWidget(make_btn(
      "套用",
      [dialog, boxes, applied = std::move(applied)] {
        applied(ticked(boxes), static_cast<int>(boxes.size()));
        dialog->close();
      },
      8));

  auto* layout = new QVBoxLayout(dialog);
  layout->addWidget(scroll, 1);
  layout->addLayout(actions);

  const QRect parent_area(parent->mapToGlobal(QPoint(0, 0)), parent->frameSize());
  const QRect area = resolve_one_click_selection_dialog_geometry(parent_area, parent->screen()->size());
  dialog->resize(parent->size());  // its frame makes it as large as the parent's
  dialog->move(area.topLeft());    // of its frame, so that the title doesn't cover the parent
  dialog->show();
}

}  // namespace corvane
