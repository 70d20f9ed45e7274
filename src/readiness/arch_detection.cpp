#include "readiness/arch_detection.h"

#include <fmt/ranges.h>

#include "base/text_utils.h"
#include "log/logger.h"
#include "platform/system_calls.h"

namespace corvane {

std::optional<std::string> normalize_architecture(std::string_view name) {
  std::string form = to_lower(trim(name));
  std::erase_if(form, [](char character) { return character == '-' || character == '_'; });
  const bool is_32_bit_x86 = form.size() == 4 && form.front() == 'i' && form.ends_with("86");
  if (form == "amd64" || form == "x64" || form == "x8664") return "x64";
  if (form == "x86" || is_32_bit_x86) return "x86";
  if (form == "aarch64" || form == "arm64") return "arm64";
  if (form == "arm" || form.starts_with("armv")) return "arm";
  return std::nullopt;
}

std::optional<std::string> native_architecture() {
  const std::string machine = platform::machine_name();
  auto architecture = normalize_architecture(machine);
  if (architecture) {
    logging::root.info("_get_native_arch_via_system_info: machine={} → {}", machine, *architecture);
  }
  return architecture;
}

ArchDetail detect_architecture() {
  const auto architecture = native_architecture();
  if (!architecture) return {"unknown", "no_reliable_signal", {}};
  return {*architecture, "system_info", {{"system_info", *architecture}}};
}

std::string machine_architecture() {
  const ArchDetail detail = detect_architecture();
  logging::root.info("_get_windows_machine_arch: arch={} reason={} probes={}", detail.architecture,
                     detail.reason, detail.probes);
  return detail.architecture;
}

}  // namespace corvane
