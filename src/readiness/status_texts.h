#pragma once

#include <string>

#include "readiness/machine_report.h"

// What a look at the machine says in words, in the technical names of the back-ends.
namespace corvane {

// One line: ready, or every reason why not.
std::string build_readiness_status(const MachineReport& diagnostics);
// Six lines with every check, for whoever has to find the fault.
std::string build_readiness_details(const MachineReport& diagnostics);

}  // namespace corvane
