#include <cstdio>
#include <exception>

#include "app/startup/program.h"

int main(int argc, char** argv) {
  try {
    return corvane::run_program({argv, argv + argc});
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
