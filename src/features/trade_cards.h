#pragma once

#include <string>

namespace corvane {

class AutoTypeCard {
 public:
  virtual ~AutoTypeCard() = default;
  virtual void update_auto_type_status(std::string text) = 0;
};

}  // namespace corvane
