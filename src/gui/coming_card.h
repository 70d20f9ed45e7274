#pragma once

#include <QGroupBox>
#include <string>
#include <string_view>

namespace corvane {

class StatusLine;

// The place of a feature that is still to come. It has no controls; a status shows once there is more to
// say than that it is idle.
class ComingCard : public QGroupBox {
 public:
  explicit ComingCard(std::string_view title);

  void post_status(std::string text);  // from any thread

 private:
  StatusLine* status_;
};

}  // namespace corvane
