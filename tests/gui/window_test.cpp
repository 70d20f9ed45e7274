#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <QAccessible>
#include <QComboBox>
#include <QDialog>
#include <QLineEdit>
#include <QPlainTextEdit>
#include <QScrollBar>
#include <QSpinBox>
#include <QTabBar>
#include <QTimer>
#include <QVBoxLayout>
#include <QWheelEvent>
#include <QWindow>
#include <algorithm>
#include <atomic>
#include <future>
#include <set>
#include <stdexcept>
#include <thread>

#include "gui/gui_application.h"
#include "gui/panel/control_panel.h"
#include "gui/panel/developer_window.h"
#include "gui/panel/diagnostics_page.h"
#include "gui/panel/memory_page.h"
#include "gui/widgets.h"
#include "spare/gui/window_texts.h"
#include "tests/gui/player.h"
#include "tests/support/captured_log.h"

namespace corvane {
namespace {

using testing::ElementsAre;
using testing_support::comes_to_front;
using testing_support::eventually;
using testing_support::Player;
using testing_support::settle;

constexpr unsigned KEY_PAGE_UP = 0xff55;
constexpr unsigned KEY_PAGE_DOWN = 0xff56;

struct WindowTest : testing::Test {
  GuiApplication application;
  Player player;
};

QTabWidget& notebook_of(QWidget& window) {
  return *window.findChild<QTabWidget*>();
}

std::vector<std::string> visible_tabs(QWidget& window) {
  const QTabWidget& notebook = notebook_of(window);
  std::vector<std::string> titles;
  for (int index = 0; index < notebook.count(); ++index) {
    if (notebook.isTabVisible(index)) titles.push_back(notebook.tabText(index).toStdString());
  }
  return titles;
}

std::string current_tab(QWidget& window) {
  const QTabWidget& notebook = notebook_of(window);
  return notebook.tabText(notebook.currentIndex()).toStdString();
}

bool shows_text(const QWidget& window, std::string_view text) {
  for (const QLabel* label : window.findChildren<QLabel*>()) {
    if (!label->isHidden() && label->text() == to_qt(text)) return true;
  }
  return false;
}

TEST_F(WindowTest, NothingFlashesUpBeforeItOpens) {
  struct ShownWindows : QObject {
    bool eventFilter(QObject* object, QEvent* event) override {
      if (event->type() == QEvent::Show && qobject_cast<QWindow*>(object)) ++count;
      return false;
    }
    int count = 0;
  } shown;
  qApp->installEventFilter(&shown);
  PanelOptions options;
  options.about = AboutTexts{.content = {.coming_soon = "soon"}, .version = "1", .warning = "warning"};
  const ControlPanel window{options};
  EXPECT_EQ(shown.count, 0);
}

TEST_F(WindowTest, KeepsItsTitleBarOnTheScreenBesideAGameThatFillsIt) {
  ControlPanel window{PanelOptions{}};
  window.position_above_game(window.screen()->geometry());
  window.show();
  EXPECT_TRUE(eventually([&] { return window.geometry().y() > 0 && window.frameGeometry().y() == 0; }));
}

TEST_F(WindowTest, LeavesTheGameBelowItUncovered) {
  ControlPanel window{PanelOptions{}};
  constexpr int GAME_TOP = 800;
  window.position_above_game({100, GAME_TOP, 800, 400});
  window.show();
  constexpr int GAP = 4;
  EXPECT_TRUE(eventually([&] {
    return window.geometry().y() > window.frameGeometry().y() &&
           window.frameGeometry().y() + window.frameGeometry().height() == GAME_TOP - GAP;
  })) << window.frameGeometry().bottom();
}

TEST(ScaledDesktop, TheWindowOpensBesideTheGameAllTheSame) {
  qputenv("QT_SCALE_FACTOR", "2");
  {
    const GuiApplication application;
    ControlPanel window{PanelOptions{}};
    window.position_above_game({20, 0, 800, 1200});
    window.show();
    EXPECT_TRUE(eventually([&] { return window.frameGeometry().x() == (20 + 800 + 4) / 2; }));
  }
  qunsetenv("QT_SCALE_FACTOR");
}

TEST(ScaledDesktop, TheWindowsFitTheScreenAndShowWhatItHasRoomFor) {
  struct Scaled {
    explicit Scaled(const char* factor) { qputenv("QT_SCALE_FACTOR", factor); }
    ~Scaled() { qunsetenv("QT_SCALE_FACTOR"); }
  };
  {
    const Scaled desktop("2");  // leaves 960 x 600
    const GuiApplication application;
    ControlPanel window{PanelOptions{}};
    window.show();
    for (int page = 0; page < notebook_of(window).count(); ++page) {
      notebook_of(window).setCurrentIndex(page);
      settle();
      auto& shown = *static_cast<ScrollPage*>(notebook_of(window).currentWidget());
      EXPECT_EQ(shown.verticalScrollBar()->maximum(), 0) << page;
    }
  }
  {
    const Scaled desktop("3");  // leaves 640 x 400
    const GuiApplication application;
    ControlPanel window{PanelOptions{}};
    auto& developer = *window.findChild<DeveloperWindow*>();
    window.show();
    developer.show_in_front();
    EXPECT_TRUE(eventually([&] {
      return developer.frameGeometry().height() == developer.screen()->availableSize().height();
    })) << developer.frameGeometry().height();
    for (const QWidget* shown : std::initializer_list<QWidget*>{&window, &developer}) {
      EXPECT_TRUE(eventually([&] { return shown->screen()->geometry().contains(shown->frameGeometry()); }))
          << shown->frameGeometry().width() << "x" << shown->frameGeometry().height();
    }
  }
}

TEST_F(WindowTest, OpensOnTheTradePageAmongItsTabs) {
  ControlPanel full{PanelOptions{}};
  EXPECT_THAT(visible_tabs(full), ElementsAre("🎮 輔助", "📍 記憶", "💬 交易", "關於"));
  EXPECT_EQ(current_tab(full), "💬 交易");

  PanelOptions least;
  least.assist = {.auto_spell = false, .auto_click = false, .hold_f4 = false, .map = false};
  least.auto_type = false;
  ControlPanel small{least};
  EXPECT_THAT(visible_tabs(small), ElementsAre("📍 記憶", "關於"));
  EXPECT_EQ(current_tab(small), "📍 記憶");
}

bool has_card(const QWidget& window, std::string_view title) {
  for (const QGroupBox* card : window.findChildren<QGroupBox*>()) {
    if (!card->isHidden() && card->title() == to_qt(title)) return true;
  }
  return false;
}

TEST_F(WindowTest, OffersTheWebsiteOnlyWhenThereIsOne) {
  for (const bool has_website : {false, true}) {
    PanelOptions options;
    options.about.emplace().open_website = has_website ? std::function<void()>([] {}) : nullptr;
    const ControlPanel gui{options};
    const auto buttons = gui.findChildren<QPushButton*>();
    EXPECT_EQ(std::ranges::any_of(buttons, [](auto* button) { return button->text() == "前往官方網站"; }),
              has_website);
  }
}

TEST_F(WindowTest, BuildsThePartsThatAreNotShippedOnlyOnRequest) {
  for (const bool requested : {false, true}) {
    PanelOptions options;
    options.saved_points = requested;
    options.screen_info = requested;
    options.text_recognition = requested;
    const ControlPanel gui{options};
    gui.findChild<DeveloperWindow*>()->show_in_front();
    EXPECT_EQ(has_card(gui, "文字搜尋點擊"), requested);
    EXPECT_EQ(has_card(gui, "讀取畫面資訊"), requested);
    EXPECT_EQ(has_card(gui, "文字辨識"), requested);
  }
}

// A page of every kind of control that has a use for the wheel, taller than its window.
struct WheelTest : WindowTest {
  WheelTest() {
    auto* content = new QWidget;
    auto* layout = new QVBoxLayout(content);
    slider = make_slider(0, 100, [](int) {});
    slider->setValue(50);
    number->setValue(50);
    choice = make_choice();
    choice->addItems({"一", "二", "三"});
    choice->setCurrentIndex(1);
    for (QWidget* widget : std::initializer_list<QWidget*>{label, entry, button, slider, number, choice}) {
      widget->setFixedHeight(30);
      layout->addWidget(widget);
    }
    layout->addSpacing(2000);
    notebook->add_page("一", content);
    notebook->add_page("二", new QWidget);
    (new QVBoxLayout(&window))->addWidget(notebook);
    router.add_window(window, *notebook);
    window.resize(500, 400);
    window.show();
    settle();
  }

  int scrolled() const { return notebook->current_page()->verticalScrollBar()->value(); }

  QWidget window;
  Notebook* notebook = new Notebook;
  InputRouter router{{}};
  QLabel* label = make_label("標籤");
  QLineEdit* entry = new QLineEdit;
  QPushButton* button = make_btn("按鈕", [] {});
  QSlider* slider;
  QSpinBox* number = new QSpinBox;
  QComboBox* choice;
};

TEST_F(WheelTest, ScrollsThePageOverEveryControlAndChangesNone) {
  for (QWidget* widget :
       std::initializer_list<QWidget*>{label, entry, button, slider, number, notebook->tabBar(),
                                       notebook->current_page()->verticalScrollBar()}) {
    SCOPED_TRACE(widget->metaObject()->className());
    player.point_at(*widget);
    player.wheel_down();
    EXPECT_TRUE(eventually([&] { return scrolled() > 0; }));
    player.wheel_up();
    EXPECT_TRUE(eventually([&] { return scrolled() == 0; }));
  }
  EXPECT_EQ(slider->value(), 50);
  EXPECT_EQ(number->value(), 50);
  EXPECT_EQ(notebook->currentIndex(), 0);
}

TEST_F(WheelTest, ChangesAComboboxOnlyWhileItHasTheFocus) {
  choice->setFocus();
  player.point_at(*choice);
  player.wheel_down();
  EXPECT_TRUE(eventually([&] { return choice->currentIndex() == 2; }));
  EXPECT_EQ(scrolled(), 0);
  entry->setFocus();
  player.wheel_up();
  player.wheel_down();
  EXPECT_TRUE(eventually([&] { return scrolled() > 0; }));
  EXPECT_EQ(choice->currentIndex(), 2);
}

TEST_F(WheelTest, KeepsScrollingWhenAComboboxMovesUnderThePointer) {
  choice->setFocus();
  player.point_at(*number);
  player.wheel_down();
  ASSERT_TRUE(eventually([&] { return scrolled() > 0; }));
  ASSERT_EQ(QApplication::widgetAt(QCursor::pos()), choice);
  const int one_line = scrolled();
  player.wheel_down();
  EXPECT_TRUE(eventually([&] { return scrolled() == 2 * one_line; }));
  EXPECT_EQ(choice->currentIndex(), 1);
}

TEST_F(WheelTest, AddsUpFineStepsUntilANotch) {
  const auto turn = [&](int delta) {
    const QPointF place(20, 380);
    QWheelEvent event(place, window.mapToGlobal(place), {}, {0, delta}, Qt::NoButton, Qt::NoModifier,
                      Qt::NoScrollPhase, false);
    QCoreApplication::sendEvent(window.windowHandle(), &event);
    return scrolled();
  };
  EXPECT_EQ(turn(-60), 0);
  const int one_line = turn(-60);
  EXPECT_GT(one_line, 0);
  EXPECT_EQ(turn(-60), one_line);
  EXPECT_EQ(turn(60), one_line) << "turning back starts afresh";
  EXPECT_EQ(turn(-360), 4 * one_line);
}

TEST_F(WindowTest, SevenClicksOnTheVersionOpenTheDeveloperWindow) {
  PanelOptions options;
  options.about = AboutTexts{.version = "1"};
  ControlPanel gui{options};
  auto& developer = *gui.findChild<DeveloperWindow*>();
  gui.show();
  notebook_of(gui).setCurrentIndex(notebook_of(gui).count() - 1);
  settle();
  for (QLabel* label : gui.findChildren<QLabel*>()) {
    if (label->text() == "版本：1") player.point_at(*label);
  }
  for (int opening = 0; opening < 2; ++opening) {
    for (int click = 0; click < 6; ++click) player.click();
    settle();
    EXPECT_FALSE(developer.isVisible());
    player.click();
    EXPECT_TRUE(comes_to_front(developer));
    developer.close();
    settle();
  }
}

struct PanelTest : WindowTest {
  PanelTest() {
    gui.show();
    EXPECT_TRUE(comes_to_front(gui));
    settle();
  }

  testing_support::CapturedLog log;
  ControlPanel gui{PanelOptions{}};
};

TEST_F(PanelTest, PageKeysActOnceForAPressFromAnyFocusInOurWindows) {
  int starts = 0;
  int stops = 0;
  gui.bind_page_keys([&] { ++starts; }, [&] { ++stops; });

  QPlainTextEdit other_window("多行\n文字");  // would use both keys itself
  other_window.show();
  other_window.activateWindow();
  ASSERT_TRUE(comes_to_front(other_window));

  player.press(KEY_PAGE_UP);
  EXPECT_TRUE(eventually([&] { return starts == 1; }));
  eventually([] { return false; }, 900);  // long enough for the key to repeat
  player.release(KEY_PAGE_UP);
  player.press(KEY_PAGE_DOWN);
  player.release(KEY_PAGE_DOWN);
  EXPECT_TRUE(eventually([&] { return stops == 1; }));
  settle();
  EXPECT_EQ(starts, 1);
}

// The controls that Tab reaches on the current page, in its order.
std::vector<QWidget*> tab_stops(QWidget& window) {
  std::vector<QWidget*> stops;
  for (QWidget* widget = window.nextInFocusChain(); widget != &window; widget = widget->nextInFocusChain()) {
    if ((widget->focusPolicy() & Qt::TabFocus) && widget->isVisible() && widget->isEnabled() &&
        widget->window() == &window && widget->focusProxy() == nullptr) {
      stops.push_back(widget);
    }
  }
  return stops;
}

TEST_F(PanelTest, EveryTabStopHasANameOfItsOwnAndShowsItsFocus) {
  auto& developer = *gui.findChild<DeveloperWindow*>();
  developer.show_in_front();
  ASSERT_TRUE(comes_to_front(developer));
  settle();  // a request for the front with an older time than this change would be left out
  int stops = 0;
  for (QWidget* window : std::initializer_list<QWidget*>{&gui, &developer}) {
    window->activateWindow();
    ASSERT_TRUE(comes_to_front(*window));
    for (int page = 0; page < notebook_of(*window).count(); ++page) {
      notebook_of(*window).setCurrentIndex(page);
      std::set<QString> names;
      for (QWidget* stop : tab_stops(*window)) {
        ++stops;
        const QString name = QAccessible::queryAccessibleInterface(stop)->text(QAccessible::Name);
        const std::string told = std::string(stop->metaObject()->className()) + " " + name.toStdString();
        EXPECT_FALSE(name.isEmpty()) << told;
        EXPECT_TRUE(names.insert(name).second) << told;
        window->setFocus();
        const QImage before = window->grab().toImage();
        stop->setFocus(Qt::TabFocusReason);
        window->setAttribute(Qt::WA_KeyboardFocusChange);  // as the Tab key does
        ASSERT_TRUE(stop->hasFocus()) << told;
        if (auto* entry = qobject_cast<QLineEdit*>(stop)) entry->deselect();
        EXPECT_FALSE(window->grab().toImage() == before) << told;
      }
    }
  }
  EXPECT_GT(stops, 10);
}

TEST_F(PanelTest, TheWheelScrollsOverAListAlsoOnceTheDeveloperWindowWasOpen) {
  auto& developer = *gui.findChild<DeveloperWindow*>();
  developer.show_in_front();
  settle();
  developer.close();
  notebook_of(gui).setCurrentIndex(1);
  settle();
  auto& page = *static_cast<ScrollPage*>(notebook_of(gui).currentWidget());
  EXPECT_EQ(page.focusPolicy(), Qt::NoFocus) << "nothing to scroll";
  gui.resize(gui.minimumSize());
  settle();
  EXPECT_EQ(page.focusPolicy(), Qt::TabFocus);
  gui.setFocus();

  const QComboBox& list = *page.findChild<QComboBox*>();
  const QString chosen = list.currentText();
  player.point_at(list);
  player.wheel_down();
  EXPECT_TRUE(eventually([&] { return page.verticalScrollBar()->value() > 0; }));
  player.point_at(*notebook_of(gui).tabBar());
  player.wheel_up();
  EXPECT_TRUE(eventually([&] { return page.verticalScrollBar()->value() == 0; }));
  EXPECT_EQ(list.currentText(), chosen);
  EXPECT_EQ(current_tab(gui), "📍 記憶");
}

TEST_F(PanelTest, TheDeveloperWindowAndItsBoxesBelongTogether) {
  auto& developer = *gui.findChild<DeveloperWindow*>();
  std::vector<std::jthread> workers;
  const auto owner_of_a_notice = [&]() -> const QWidget* {
    workers.emplace_back([&] { gui.notify({.message = "通知"}); });
    QDialog* box = nullptr;
    if (!eventually([&] { return (box = gui.findChild<QDialog*>()) && box->isVisible(); })) return nullptr;
    const QWidget* owner = box->parentWidget();
    box->accept();
    eventually([&] { return gui.findChild<QDialog*>() == nullptr; });
    return owner;
  };
  EXPECT_EQ(owner_of_a_notice(), &gui);
  developer.show_in_front();
  ASSERT_TRUE(eventually([&] { return developer.isActiveWindow(); }));
  player.open_other_program();
  ASSERT_TRUE(eventually([&] { return QApplication::activeWindow() == nullptr; }));
  EXPECT_EQ(owner_of_a_notice(), &developer);

  gui.showMinimized();
  EXPECT_TRUE(eventually([&] { return developer.isMinimized(); }));
  gui.showNormal();
  EXPECT_TRUE(eventually([&] { return !developer.isMinimized(); }));
  developer.close();
  EXPECT_EQ(owner_of_a_notice(), &gui);
}

TEST_F(PanelTest, ControlTabTurnsThePageFromACombobox) {
  notebook_of(gui).setCurrentIndex(1);
  gui.findChild<QComboBox*>()->setFocus();
  constexpr unsigned KEY_CONTROL = 0xffe3;
  constexpr unsigned KEY_TAB = 0xff09;
  player.press(KEY_CONTROL);
  player.press(KEY_TAB);
  player.release(KEY_TAB);
  player.release(KEY_CONTROL);
  EXPECT_TRUE(eventually([&] { return current_tab(gui) == "💬 交易"; }));
}

TEST_F(PanelTest, ControlsStayCloseToTheirCaptionsInAWideWindow) {
  gui.resize(1600, gui.height());
  notebook_of(gui).setCurrentIndex(1);
  settle();
  int captions = 0;
  for (const QLabel* caption : gui.findChildren<QLabel*>()) {
    const QWidget* control = caption->buddy();
    if (control == nullptr || !caption->isVisible()) continue;
    ++captions;
    EXPECT_LT(control->mapTo(&gui, QPoint()).x() - caption->mapTo(&gui, QPoint()).x(), 150);
    EXPECT_LT(control->width(), 400);
  }
  EXPECT_EQ(captions, 5);
}

TEST_F(PanelTest, ALongNameElidesInsteadOfWideningThePage) {
  const std::string name(200, 'W');
  gui.resize(gui.minimumWidth(), gui.height());
  notebook_of(gui).setCurrentIndex(1);
  gui.memory_page().one_click_card().show_profiles({name}, name);
  gui.memory_page().one_click_card().show_points({"001 " + name}, name);
  gui.memory_page().one_click_card().show_progress(1, 1, name, "記憶中");
  gui.memory_page().one_click_card().show({info(name)});
  for (QLineEdit* entry : gui.findChildren<QLineEdit*>()) entry->setText(to_qt(name));
  settle();
  auto& page = *static_cast<ScrollPage*>(notebook_of(gui).currentWidget());
  EXPECT_EQ(page.horizontalScrollBar()->maximum(), 0);
}

TEST_F(PanelTest, SurvivesAnActionThatThrows) {
  gui.bind_page_keys([] { throw std::runtime_error("壞掉的動作"); }, {});
  player.press(KEY_PAGE_UP);
  player.release(KEY_PAGE_UP);
  EXPECT_TRUE(eventually([&] { return log.messages().size() == 1; }));
  gui.post([] { throw std::runtime_error("壞掉的更新"); });
  EXPECT_TRUE(eventually([&] { return log.messages().size() == 2; }));
  EXPECT_THAT(log.messages(), ElementsAre("執行快速鍵失敗", "視窗更新失敗"));

  player.point_at(*notebook_of(gui).tabBar(), notebook_of(gui).tabBar()->tabRect(3).center());
  player.click();
  EXPECT_TRUE(eventually([&] { return current_tab(gui) == "關於"; }));
}

TEST_F(PanelTest, ActionsLeaveAnotherProgramInFront) {
  player.open_other_program();
  ASSERT_TRUE(eventually([&] { return QApplication::activeWindow() == nullptr; }));
  std::jthread worker([&] { gui.notify({.message = "通知"}); });
  EXPECT_TRUE(eventually([&] { return gui.findChild<QDialog*>() != nullptr; }));
  settle();
  EXPECT_EQ(QApplication::activeWindow(), nullptr);
  gui.close();
}

TEST_F(PanelTest, CallbacksRunLaterAndInOrder) {
  std::vector<int> order;
  gui.post([&] {
    gui.post([&] { order.push_back(3); });
    order.push_back(1);
  });
  gui.post([&] { order.push_back(2); });
  EXPECT_TRUE(order.empty());
  eventually([&] { return order.size() == 3; });
  EXPECT_THAT(order, ElementsAre(1, 2, 3));
}

TEST_F(PanelTest, TakesUpdatesFromManyThreadsWhileThePlayerClicks) {
  constexpr int THREADS = 8;
  constexpr int UPDATES = 2000;
  std::vector<int> seen(THREADS, 0);
  std::atomic<int> out_of_order = 0;
  std::vector<std::jthread> workers;
  for (int worker = 0; worker < THREADS; ++worker) {
    workers.emplace_back([&, worker] {
      for (int update = 1; update <= UPDATES; ++update) {
        gui.memory_page().remember_card().show({info("進度 " + std::to_string(update))});
        gui.diagnostics_page().readiness_card().show({info("進度 " + std::to_string(update)), "", {}});
        gui.post([&, worker, update] {
          if (seen[worker] != update - 1) ++out_of_order;
          seen[worker] = update;
        });
      }
    });
  }
  QTabBar& tabs = *notebook_of(gui).tabBar();
  for (const int tab : {0, 1, 3, 2, 1}) {
    player.point_at(tabs, tabs.tabRect(tab).center());
    player.click();
    EXPECT_TRUE(eventually([&] { return tabs.currentIndex() == tab; }));
  }
  EXPECT_TRUE(eventually([&] { return seen == std::vector<int>(THREADS, UPDATES); }, 30000));
  EXPECT_EQ(out_of_order, 0);
  EXPECT_TRUE(shows_text(gui, "進度 2000"));
}

TEST_F(PanelTest, ClosesWhileUpdatesArriveAndWorkersAskQuestions) {
  std::vector<std::jthread> workers;
  for (int worker = 0; worker < 4; ++worker) {
    workers.emplace_back([&](const std::stop_token& stop) {
      while (!stop.stop_requested()) {
        gui.memory_page().one_click_card().show({warning("執行中"), true});
        std::this_thread::sleep_for(std::chrono::milliseconds(1));  // the window has to keep up with all four
      }
    });
  }
  auto noticed = std::async(std::launch::async, [&] { return gui.notify({.message = "請重新開機"}); });
  auto confirmed = std::async(std::launch::async, [&] { return gui.confirm({"標題", "繼續？"}); });
  QTimer::singleShot(300, [&] { gui.request_close(); });
  gui.run();
  EXPECT_FALSE(noticed.get());
  EXPECT_FALSE(confirmed.get());
  EXPECT_FALSE(gui.confirm({"標題", "太晚了？"}));
}

TEST_F(PanelTest, AnswersWithTheButtonThatThePlayerPresses) {
  const auto press_button = [&](const char* text) {
    for (const QPushButton* button : gui.findChildren<QPushButton*>()) {
      if (button->isVisible() && button->text() == text) {
        player.point_at(*button);
        player.click();
        return true;
      }
    }
    return false;
  };
  // From a worker, while the window stays usable.
  auto answer = std::async(std::launch::async, [&] { return gui.confirm({"標題", "繼續？"}); });
  ASSERT_TRUE(eventually([&] { return gui.findChild<QDialog*>() != nullptr; }));
  settle();
  notebook_of(gui).setCurrentIndex(0);
  ASSERT_TRUE(press_button("確定"));
  EXPECT_TRUE(
      eventually([&] { return answer.wait_for(std::chrono::seconds(0)) == std::future_status::ready; }));
  EXPECT_TRUE(answer.get());

  // From the window's own thread.
  QTimer::singleShot(300, [&] { EXPECT_TRUE(press_button("取消")); });
  EXPECT_FALSE(gui.confirm({"標題", "繼續？"}));
}

TEST_F(PanelTest, HoldsItsSizeOpacityAndTitle) {
  EXPECT_EQ(gui.minimumSize(), QSize(520, 200));
  for (const auto& [given, used] : std::vector<std::pair<double, double>>{
           {1.5, 1.0}, {0.05, 0.1}, {0.5, 0.5}, {std::numeric_limits<double>::quiet_NaN(), 1.0}}) {
    PanelOptions options;
    options.opacity = given;
    EXPECT_NEAR(ControlPanel(options).windowOpacity(), used, 0.01);
  }
  update_window_title(gui, "  新標題 ");
  EXPECT_EQ(gui.windowTitle(), "System Monitor");
  EXPECT_TRUE(eventually([&] { return gui.windowTitle() == "新標題"; }));
  update_window_title(gui, " \t");
  settle();
  EXPECT_EQ(gui.windowTitle(), "新標題");
}

}  // namespace
}  // namespace corvane
