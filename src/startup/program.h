#pragma once

#include <string>
#include <vector>

namespace corvane {

// The program from its first step to its last; answers with the exit status. Throws when it can't start.
// The arguments are logged and change nothing.
int run_program(const std::vector<std::string>& arguments);

}  // namespace corvane
