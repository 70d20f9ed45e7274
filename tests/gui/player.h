#pragma once

#include <QPoint>
#include <QWidget>
#include <functional>

struct xcb_connection_t;

namespace corvane::testing_support {

// Lets the window work until the condition holds; false when it doesn't within the time.
bool eventually(const std::function<bool()>& condition, int milliseconds = 5000);
// Lets the window and the window manager work until everything that has reached them so far is done.
void settle();

// Lets the windows work until the player's keys reach this one; false when they don't within the time.
bool comes_to_front(const QWidget& window, int milliseconds = 5000);

// The player at the display: real pointer, buttons, wheel and keys.
class Player {
 public:
  Player();
  ~Player();
  Player(const Player&) = delete;
  Player& operator=(const Player&) = delete;

  void point_at(const QWidget& widget);
  void point_at(const QWidget& widget, QPoint place);
  void click();
  void hold_button();
  void release_button();
  void wheel_down(int notches = 1);
  void wheel_up(int notches = 1);
  void press(unsigned keysym);
  void release(unsigned keysym);

  // Another program's window, in front and with the keyboard focus.
  void open_other_program();

 private:
  void button(int number);
  void button(int number, int event_type);
  void key(unsigned keysym, int event_type);

  xcb_connection_t* connection_;
};

}  // namespace corvane::testing_support
