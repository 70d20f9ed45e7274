#pragma once

#include <memory>
#include <string>

#include "readiness/input_runtime.h"

namespace corvane {

// The sender for a run that is about to start, or what the player should read when there is none.
struct ReadySender {
  std::shared_ptr<InputSender> sender;
  std::string missing;
};

ReadySender ready_sender(InputRuntime& runtime);

}  // namespace corvane
