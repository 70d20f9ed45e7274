#include <exception>

#include "log/logger.h"
#include "startup/program.h"
#include "startup/standard_streams.h"

int main(int argc, char** argv) {
  corvane::fill_closed_standard_streams();
  try {
    return corvane::run_program({argv, argv + argc});
  } catch (const std::exception& error) {
    corvane::logging::root.error("{}", error.what());  // on standard error, and in the log if there is one
    return 1;
  }
}
