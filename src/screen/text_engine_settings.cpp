#include "screen/text_engine_settings.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <array>
#include <stdexcept>

#include "base/app_identity.h"
#include "base/paths.h"
#include "base/text_pattern.h"
#include "base/text_utils.h"
#include "log/logger.h"
#include "settings/lenient_values.h"
#include "settings/log_level.h"

namespace corvane {
namespace {

constexpr const char* MODULE = "corvane_vision.so";
constexpr const char* LANGUAGE = "Rec.lang_type";
constexpr const char* MODEL = "Rec.model_type";
constexpr const char* VERSION = "Rec.ocr_version";

struct Language {
  std::string_view name;  // in the settings
  const char* data;       // the engine's own name
};
constexpr std::array LANGUAGES{Language{"ch_tra", "chi_tra"}, Language{"en", "eng"}};

std::string entry(const ConfigManager& settings, const char* key,
                  const std::optional<std::string>& override) {
  return override ? trim(*override) : read_entry(settings.get(key, {}));
}

TextEngineOptions engine_options(const ConfigManager& settings, EngineParameters parameters) {
  TextEngineOptions options;
  for (const Language& language : LANGUAGES) {
    if (to_lower(parameters[LANGUAGE]) == language.name) options.language = language.data;
  }
  // There is one model for each language, and one version of it.
  for (const char* name : {LANGUAGE, MODEL, VERSION}) parameters.erase(name);
  options.variables.assign(parameters.begin(), parameters.end());
  const ConfigValue level = settings.get("screen_info.ocr.rapidocr_log_level", "WARNING");
  options.verbose = parse_log_level(level, logging::WARNING) <= logging::DEBUG;
  return options;
}

}  // namespace

EngineParameters read_engine_parameters(const ConfigManager& settings,
                                        const RecognitionOverrides& overrides) {
  EngineParameters parameters;
  for (const auto& [key, value] : settings.get_section("screen_info.ocr.rapidocr_params")) {
    if (const std::string name = read_entry(key); !name.empty()) parameters[name] = read_text(value);
  }

  const std::string language = entry(settings, "screen_info.ocr.rec_lang_type", overrides.language);
  if (std::any_of(LANGUAGES.begin(), LANGUAGES.end(),
                  [&](const Language& known) { return known.name == to_lower(language); })) {
    parameters[LANGUAGE] = to_lower(language);
  } else if (!language.empty()) {
    logging::root.warning("screen_info OCR 語系設定無效 rec_lang_type={}，改用 RapidOCR 預設語系", language);
  }
  const std::string model = entry(settings, "screen_info.ocr.rec_model_type", overrides.model);
  if (to_lower(model) == "mobile") {
    parameters[MODEL] = "mobile";
  } else if (!model.empty()) {
    logging::root.warning("screen_info OCR 模型類型設定無效 rec_model_type={}，改用 RapidOCR 預設模型",
                          model);
  }
  const std::string version = entry(settings, "screen_info.ocr.rec_ocr_version", overrides.version);
  if (!version.empty()) {
    logging::root.warning("screen_info OCR 版本設定無效 rec_ocr_version={}，改用 RapidOCR 預設版本", version);
  }
  return parameters;
}

std::vector<std::filesystem::path> vision_modules() {
  return {get_runtime_dir() / MODULE, MODULE};
}

FoundVision find_vision(const std::vector<std::filesystem::path>& modules) {
  std::vector<std::string> errors;
  for (std::size_t i = 0; i < modules.size(); ++i) {
    try {
      return {&open_vision(modules[i]), {}};
    } catch (const std::exception& error) {
      logging::root.warning("rapidocr import 路徑 {} 失敗: {}", i + 1, error.what());
      errors.emplace_back(error.what());
    }
  }
  return {nullptr,
          errors.empty() ? "rapidocr 模組未提供 RapidOCR 類別" : fmt::format("{}", fmt::join(errors, " | "))};
}

OpenedTextEngine open_text_engine(const ConfigManager& settings, const RecognitionOverrides& overrides,
                                  const std::vector<std::filesystem::path>& modules) {
  const auto [vision, error] = find_vision(modules);
  if (!vision) return {nullptr, nullptr, error};
  try {
    const EngineParameters parameters = read_engine_parameters(settings, overrides);
    if (!parameters.empty()) {
      std::vector<std::string> shown;
      for (const auto& [name, value] : parameters) shown.push_back(name + "=" + value);
      logging::root.info("RapidOCR 初始化參數：{}", fmt::join(shown, ", "));
    }
    CreatedTextEngine created = vision->make_text_engine(engine_options(settings, parameters));
    if (!created.unknown_variables.empty()) {
      logging::root.info("RapidOCR 參數沒有作用：{}", fmt::join(created.unknown_variables, ", "));
    }
    return {std::move(created.engine), vision, {}};
  } catch (const std::exception& failure) {
    logging::root.exception("RapidOCR 初始化失敗");
    return {nullptr, nullptr, failure.what()};
  }
}

std::string describe_engine_failure(std::string_view error) {
  const std::string text = trim(error);
  const auto install = [&](std::string package) {
    std::ranges::replace(package, '_', '-');
    return "請安裝套件 " + package + "（" + text + "）";
  };
  static const TextPattern LANGUAGE("(?<=language data not found: )\\w+");
  if (const auto found = LANGUAGE.find_all(text); !found.empty()) return install("tesseract-ocr-" + found[0]);
  // "libtesseract.so.5: cannot open shared object file" is in the package "libtesseract5".
  static const TextPattern LIBRARY("(?<![/\\w])lib[\\w+-]+\\.so\\.\\d+(?=: cannot open)");
  if (const auto found = LIBRARY.find_all(text); !found.empty()) {
    const std::string& file = found[0];
    const auto name_end = file.find(".so.");
    return install(file.substr(0, name_end) + file.substr(name_end + 4));
  }
  if (text.find(std::string(MODULE) + ": cannot open") != std::string::npos) {
    return fmt::format("程式檔案不完整，請重新安裝 {}（{}）", APP_BRAND_NAME, text);
  }
  return "初始化錯誤：" + (text.empty() ? "未知原因" : text);
}

}  // namespace corvane
