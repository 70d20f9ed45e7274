// Installs the driver that the build names here; run with "/install".
#include <cstdio>
#include <exception>
#include <string_view>

#include "platform/installed_drivers.h"

int main(int argc, char** argv) {
  if (argc != 2 || std::string_view(argv[1]) != "/install") {
    std::fprintf(stderr, "用法：%s /install\n", argv[0]);
    return 2;
  }
  try {
    corvane::platform::install_driver(DRIVER_NAME);
    return 0;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "安裝失敗：%s\n", error.what());
    return 1;
  }
}
