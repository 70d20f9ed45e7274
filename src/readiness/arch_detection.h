#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// Which processor the machine has, by which the input drivers are chosen, and whether this process
// may use them.
namespace corvane {

struct ArchDetail {
  std::string architecture;                                 // "x64", "x86", "arm64", "arm" or "unknown"
  std::string reason;                                       // what decided
  std::vector<std::pair<std::string, std::string>> probes;  // a probe's name and its answer
};

// One of the four names, from any of the spellings in use.
std::optional<std::string> normalize_windows_arch(std::string_view name);

std::optional<std::string> get_native_arch_via_system_info();
ArchDetail get_windows_machine_arch_detail();
std::string get_windows_machine_arch();

bool is_admin();

}  // namespace corvane
