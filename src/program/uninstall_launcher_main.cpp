#include "launchers/portable_launcher.h"

int main() {
  return corvane::launch(corvane::uninstall_program());
}
