#pragma once

#include <functional>
#include <string>

namespace corvane {

struct AutoClickActions {
  std::function<void(double interval_sec)> auto_click_start;
  std::function<void()> auto_click_stop;
};

class AutoClickCard {
 public:
  virtual ~AutoClickCard() = default;
  virtual void update_auto_click_status(std::string text) = 0;
  virtual void set_auto_clicking(bool clicking) = 0;
};

class AutoSpellCard {
 public:
  virtual ~AutoSpellCard() = default;
  virtual void update_auto_spell_status(std::string text) = 0;
};

}  // namespace corvane
