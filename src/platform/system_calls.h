#pragma once

#include <filesystem>
#include <string>
#include <string_view>

// What the program asks of the machine it runs on.
namespace corvane::platform {

// The family of the desktop that the rules for back-ends go by: "win32" is the supported one.
std::string_view platform_name();

// The machine's name as the kernel gives it, such as "x86_64".
std::string machine_name();

// A variable of the process's environment; empty when it isn't set.
std::string environment_variable(const char* name);

// The file of the running program; empty when the system doesn't tell.
std::string executable_path();

// A function or variable of a library, which is opened on first use and stays loaded for the life of the
// process. A bare file name is looked for in the system's folders, never in the current one. Throws
// std::runtime_error.
void* library_symbol(const std::filesystem::path& library, const char* name);

// Whether this process has the rights that input needs here: a desktop with the XTEST extension.
bool may_send_input();

// What went wrong in this thread's last failed call, in words; empty when nothing did.
std::string last_error();

}  // namespace corvane::platform
