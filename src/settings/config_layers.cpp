#include "settings/config_layers.h"

#include <stdexcept>

#include "base/paths.h"
#include "base/text_utils.h"
#include "platform/system_calls.h"
#include "settings/config_file.h"
#include "settings/config_tree.h"

namespace corvane {

std::filesystem::path resolve_local_config_path(const std::filesystem::path& config_path) {
  if (config_path.empty()) return {};
  const std::string extension = config_path.extension().string();
  const std::string kind = to_lower(extension);
  if (kind != ".yaml" && kind != ".yml") return config_path.string() + ".local";
  return config_path.parent_path() / (config_path.stem().string() + ".local" + extension);
}

std::filesystem::path resolve_runtime_config_override_path() {
  return trim(platform::environment_variable("TARNWICK_RUNTIME_CONFIG_PATH"));
}

ConfigMapping read_optional_yaml_mapping(const std::filesystem::path& path) {
  if (!is_file(path)) return {};
  auto data = read_config_file(path);
  if (!data) throw std::invalid_argument("設定檔根節點必須是 mapping/dict: " + path.string());
  return std::move(*data);
}

ConfigMapping build_effective_config_data(ConfigMapping main_data, const std::filesystem::path& config_path) {
  const ConfigMapping override = read_optional_yaml_mapping(resolve_runtime_config_override_path());
  const ConfigMapping local = read_optional_yaml_mapping(resolve_local_config_path(config_path));
  return deep_merge_mapping(deep_merge_mapping(std::move(main_data), local), override);
}

}  // namespace corvane
