#include "gui/message_boxes.h"

#include <QApplication>
#include <QMessageBox>
#include <QPushButton>
#include <QThread>
#include <QWindow>
#include <future>
#include <utility>

#include "gui/guard.h"
#include "gui/widgets.h"

namespace corvane {

struct BoxContent {
  QMessageBox::Icon icon;
  std::string title;
  std::string message;
  bool can_decline;

  static BoxContent of(const Notice& notice) {
    const QMessageBox::Icon icon = notice.level == NoticeLevel::Error     ? QMessageBox::Critical
                                   : notice.level == NoticeLevel::Warning ? QMessageBox::Warning
                                                                          : QMessageBox::Information;
    return {icon, notice.title, notice.message, false};
  }

  std::unique_ptr<QMessageBox> make_box(QWidget* window) const {
    auto box =
        std::make_unique<QMessageBox>(icon, to_qt(title), to_qt(message), QMessageBox::NoButton, window);
    box->setTextFormat(Qt::PlainText);
    // A player who is in the game stays there.
    box->setAttribute(Qt::WA_ShowWithoutActivating, window != nullptr && !QApplication::activeWindow());
    box->setWindowFlag(Qt::WindowStaysOnTopHint);
    box->setDefaultButton(box->addButton("確定", QMessageBox::AcceptRole));
    if (can_decline) box->setEscapeButton(box->addButton("取消", QMessageBox::RejectRole));
    return box;
  }
};

// Given once; later answers change nothing.
class MessageBoxes::Answer {
 public:
  void give(Outcome outcome) {
    std::call_once(given_, [&] { promise_.set_value(outcome); });
  }
  Outcome wait() { return promise_.get_future().get(); }

 private:
  std::once_flag given_;
  std::promise<Outcome> promise_;
};

bool show_notice(const Notice& notice) {
  BoxContent::of(notice).make_box(nullptr)->exec();
  return true;
}

void MessageBoxes::serve(QWidget& other_window) {
  QObject::connect(qApp, &QGuiApplication::focusWindowChanged, &focus_listener_,
                   [this, &other_window](const QWindow* focused) {
                     for (QWidget* window : {&window_, &other_window}) {
                       if (focused && window->windowHandle() == focused) last_used_ = window;
                     }
                   });
}

QWidget* MessageBoxes::owner() const {
  return last_used_->isVisible() ? last_used_ : &window_;
}

bool MessageBoxes::notify(const Notice& notice) {
  return ask(BoxContent::of(notice)) != Outcome::WindowClosed;
}

bool MessageBoxes::confirm(const Question& question) {
  return ask({QMessageBox::Question, question.title, question.message, true}) == Outcome::Accepted;
}

MessageBoxes::Outcome MessageBoxes::ask(BoxContent content) {
  auto answer = std::make_shared<Answer>();
  {
    const std::lock_guard lock(mutex_);
    if (closed_) return Outcome::WindowClosed;
    std::erase_if(waiting_, [](const auto& old) { return old.expired(); });
    waiting_.push_back(answer);
  }
  if (QThread::currentThread() == window_.thread()) {
    const std::unique_ptr<QMessageBox> box = content.make_box(owner());
    QObject::connect(box.get(), &QMessageBox::accepted, [&] { answer->give(Outcome::Accepted); });
    box->exec();
    answer->give(Outcome::Dismissed);
  } else {
    post_to(&window_, [this, content = std::move(content), answer] {
      QMessageBox* box = content.make_box(owner()).release();
      box->setAttribute(Qt::WA_DeleteOnClose);
      box->setModal(false);
      QObject::connect(box, &QMessageBox::accepted, [answer] { answer->give(Outcome::Accepted); });
      QObject::connect(box, &QMessageBox::finished, [answer] { answer->give(Outcome::Dismissed); });
      box->show();
    });
  }
  return answer->wait();
}

void MessageBoxes::close() {
  const std::lock_guard lock(mutex_);
  closed_ = true;
  for (const auto& entry : waiting_) {
    if (const auto answer = entry.lock()) answer->give(Outcome::WindowClosed);
  }
  waiting_.clear();
}

}  // namespace corvane
