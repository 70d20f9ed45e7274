#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/status.h"
#include "features/chat/auto_type_pacing.h"

namespace corvane {

struct AutoTypePlan {
  std::vector<std::string> messages;  // at least one
  AutoTypePacing::Seconds interval;
};

// For the player: how many messages a run repeats, and how often one goes out.
Status auto_type_status(const AutoTypePlan& plan);

// What a run works with. The tests have a clock of their own.
struct AutoTypeTools {
  std::function<std::string(const std::string& message)> say;  // why the message didn't go out, or nothing
  std::function<void(Status)> show_status;
  std::function<bool(AutoTypePacing::Seconds)> wait;  // false: stopped
};

// Says the messages one by one, over and over, until it is stopped. One that fails is left out this time.
void repeat_messages(const AutoTypePlan& plan, AutoTypePacing pacing, const AutoTypeTools& tools);

}  // namespace corvane
