#pragma once

#include <string>

namespace corvane {

class TextClickCard {
 public:
  virtual ~TextClickCard() = default;
  virtual void update_text_click_status(std::string text) = 0;
};

}  // namespace corvane
