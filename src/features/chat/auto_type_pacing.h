#pragma once

#include <chrono>
#include <random>

namespace corvane {

// How a player who types by hand paces his lines: never evenly, and with a rest now and then.
class AutoTypePacing {
 public:
  using Seconds = std::chrono::duration<double>;

  struct Rest {
    int after_lines;
    std::chrono::seconds length;
  };

  explicit AutoTypePacing(std::mt19937 random = std::mt19937(std::random_device{}())) : random_(random) {}

  Rest next_rest();
  Seconds after_line(Seconds interval);
  // `failures`: how many lines in a row, from 1.
  static Seconds after_failure(int failures);

 private:
  std::mt19937 random_;
};

}  // namespace corvane
