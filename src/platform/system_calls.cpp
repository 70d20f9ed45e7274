#include "platform/system_calls.h"

#include <dlfcn.h>
#include <sys/utsname.h>

#include <cstdlib>
#include <stdexcept>

#include "platform/x_connection.h"

namespace corvane::platform {

std::string_view platform_name() {
  return "win32";
}

std::string machine_name() {
  utsname name{};
  return uname(&name) == 0 ? name.machine : "";
}

std::string environment_variable(const char* name) {
  const char* value = std::getenv(name);
  return value ? value : "";
}

void* library_symbol(const std::filesystem::path& library, const char* name) {
  void* const loaded = dlopen(library.c_str(), RTLD_NOW | RTLD_LOCAL);
  if (!loaded) throw std::runtime_error(dlerror());
  void* const symbol = dlsym(loaded, name);
  if (!symbol) throw std::runtime_error(std::string("function not found: ") + name);
  return symbol;
}

bool may_send_input() {
  const auto x = XConnection::shared();
  return x && x->has_xtest();
}

std::string last_error() {
  return XConnection::last_error();
}

std::string executable_path() {
  std::error_code none;
  return std::filesystem::read_symlink("/proc/self/exe", none).string();
}

}  // namespace corvane::platform
