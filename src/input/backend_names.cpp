#include "input/backend_names.h"

#include "base/text_utils.h"

namespace corvane {
namespace {

constexpr std::string_view STANDARD_MODE = "標準輸入模式";
constexpr std::string_view ARM64_MODE = "ARM64 相容輸入模式";
constexpr std::string_view HIGH_COMPATIBILITY_MODE = "高相容輸入模式";

struct Replacement {
  std::string_view technical;
  std::string_view product;
};

// Applied in this order: whole phrases, which lose the blank behind the name, come before the bare names.
constexpr Replacement REPLACEMENTS[] = {
    {"目前使用 SendInput 模式", "目前使用標準輸入模式"},
    {"目前使用 VHF 模式", "目前使用 ARM64 相容輸入模式"},
    {"無需修復 Interception", "無需修復高相容輸入模式"},
    {"無需安裝 Interception", "無需安裝高相容輸入模式"},
    {"Interception 安裝程序已完成", "高相容輸入模式安裝程序已完成"},
    {"Interception 安裝器執行失敗", "高相容輸入模式安裝程式執行失敗"},
    {"Interception 可能需重開機後才可用", "高相容輸入模式可能需重新開機後才可用"},
    {"Interception 初始化失敗", "高相容輸入模式初始化失敗"},
    {"Interception 送出測試失敗", "高相容輸入模式輸入檢查失敗"},
    {"Interception", HIGH_COMPATIBILITY_MODE},
    {"SendInput", STANDARD_MODE},
    {"VHF", ARM64_MODE},
    {"裝置ID", "裝置編號"},
};

void replace_all(std::string& text, const Replacement& words) {
  for (std::size_t at = 0; (at = text.find(words.technical, at)) != text.npos; at += words.product.size()) {
    text.replace(at, words.technical.size(), words.product);
  }
}

}  // namespace

std::string_view backend_word(std::optional<InputBackend> backend) {
  if (!backend) return "";
  switch (*backend) {
    case InputBackend::Interception:
      return "interception";
    case InputBackend::SendInput:
      return "sendinput";
    case InputBackend::Vhf:
      return "vhf";
  }
  return "";
}

std::string backend_display_name(std::optional<InputBackend> backend) {
  if (backend == InputBackend::SendInput) return "SendInput";
  if (backend == InputBackend::Vhf) return "VHF";
  return "Interception";
}

std::string to_product_backend_label(std::string_view label) {
  const std::string name = to_lower(trim(label));
  if (name.empty() || name == "interception") return std::string(HIGH_COMPATIBILITY_MODE);
  if (name == "sendinput") return std::string(STANDARD_MODE);
  if (name == "vhf" || name == to_lower(ARM64_MODE)) return std::string(ARM64_MODE);
  return to_product_status(label);
}

std::string to_product_status(std::string_view text) {
  std::string worded = trim(text);
  for (const Replacement& words : REPLACEMENTS) replace_all(worded, words);
  return worded;
}

}  // namespace corvane
