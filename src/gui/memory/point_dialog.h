#pragma once

#include <QRect>
#include <QSize>
#include <QWidget>
#include <functional>
#include <set>
#include <string>
#include <vector>

namespace corvane {

// As large as its parent and right below it, moved but never shrunk to stay on the screen. An empty
// screen size is unknown.
QRect resolve_one_click_selection_dialog_geometry(const QRect& parent, const QSize& screen);

// "選擇一鍵記憶座標": ticks locations; with an empty selection all begin ticked. Returns at once. `applied`
// hears the ticked indices and the number of boxes, unless the player closes the dialog without it.
void open_point_dialog(QWidget* parent, const std::vector<std::string>& options,
                       const std::set<int>& selected,
                       std::function<void(const std::set<int>& chosen, int total)> applied);

}  // namespace corvane
