#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// Which processor the machine has, by which the input drivers are chosen.
namespace corvane {

struct ArchDetail {
  std::string architecture;                                 // "x64", "x86", "arm64", "arm" or "unknown"
  std::string reason;                                       // what decided
  std::vector<std::pair<std::string, std::string>> probes;  // a probe's name and its answer
};

// One of the four names, from any of the spellings in use.
std::optional<std::string> normalize_architecture(std::string_view name);

std::optional<std::string> native_architecture();
ArchDetail detect_architecture();
std::string machine_architecture();

}  // namespace corvane
