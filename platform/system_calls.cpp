#include "platform/system_calls.h"

#include <sys/utsname.h>

namespace corvane::platform {

std::string_view platform_name() {
  return "win32";
}

std::string machine_name() {
  utsname name{};
  return uname(&name) == 0 ? name.machine : "";
}

}  // namespace corvane::platform
