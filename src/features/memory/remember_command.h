#pragma once

#include <string>

#include "features/feature_run.h"
#include "features/memory/remember_card.h"

namespace corvane {

// Sends the command that the player put together on the remember card, once.
class RememberCommand {
 public:
  RememberCommand(const FeatureServices& services, RememberCard& card);

  void send(const std::string& command);
  Worker& worker() { return run_.worker(); }

 private:
  const FeatureServices services_;
  FeatureRun run_;
};

}  // namespace corvane
