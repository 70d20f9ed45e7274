#pragma once

#include <string>

#include "platform/process.h"

// The folder that players get holds a launcher at its top and the programs themselves in `runtime`.
namespace corvane {

struct PortableProgram {
  std::string file_name;  // in `runtime`
  std::string title;      // of the box that tells why it doesn't run
  platform::Environment variables;
};

// The control panel and the program that removes it. The second one comes from whoever packs the folder.
PortableProgram control_panel_program();
PortableProgram uninstall_program();

// Starts the program and leaves it to itself. Answers with the launcher's exit status, after a program that
// doesn't start, or ends at once, has been shown to the player.
int launch(const PortableProgram& program);

}  // namespace corvane
