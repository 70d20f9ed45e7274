#include "launchers/portable_launcher.h"

int main() {
  return corvane::launch(corvane::control_panel_program());
}
