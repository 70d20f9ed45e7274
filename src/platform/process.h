#pragma once

#include <chrono>
#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <stop_token>
#include <string>
#include <vector>

namespace corvane::platform {

using Environment = std::map<std::string, std::string>;

// Another program, started with its arguments as they are, never by way of a shell. It is on its own: it
// goes on when this object, or this program, is gone, and shares no open file with us. What it reads from or
// writes to its standard streams goes nowhere.
class Process {
 public:
  // The first argument is the program: a path, or a name to be searched for. An empty folder means the
  // current one. Our environment passes on to it, with these variables set besides. Throws
  // std::system_error when it can't be started.
  explicit Process(const std::vector<std::string>& arguments,
                   const std::filesystem::path& working_folder = {}, const Environment& variables = {});

  // The exit status, 128 and the signal's number after a signal. None: it still runs after the time, or a
  // stop was requested.
  std::optional<int> wait(std::chrono::milliseconds time, std::stop_token stop = {}) const;

  // Ends it, together with what it has started.
  void terminate();

 private:
  struct Running;
  std::shared_ptr<Running> running_;
};

}  // namespace corvane::platform
