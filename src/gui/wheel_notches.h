#pragma once

namespace corvane {

// Whole notches out of a wheel's turns; a touchpad sends many small ones. A turn back starts anew.
class WheelNotches {
 public:
  int add(int turned) {
    constexpr int NOTCH = 120;
    if (turned == 0) return 0;
    if ((turned > 0) != (rest_ > 0)) rest_ = 0;
    rest_ += turned;
    const int notches = rest_ / NOTCH;
    rest_ %= NOTCH;
    return notches;
  }

 private:
  int rest_ = 0;
};

}  // namespace corvane
