#pragma once

#include <compare>
#include <functional>
#include <set>
#include <vector>

namespace corvane {

struct DriverStroke {
  int device;
  int code;  // a key's scan code; 0 for the mouse
  int state;
  bool operator==(const DriverStroke&) const = default;
};

// A driver library that a test steers from inside its own process. The program loads it like any other.
struct FakeDriver {
  std::set<int> keyboards{1};
  std::set<int> mice{11};
  bool gives_context = true;
  std::function<bool(const DriverStroke&)> accepts = [](const DriverStroke&) { return true; };

  std::vector<DriverStroke> strokes{};  // refused ones, too
  int open_contexts = 0;
};

// The one state of the library; survives between tests, so each begins with `fake_driver() = {}`.
FakeDriver& fake_driver();

}  // namespace corvane
