#include "settings/yaml_writer.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "base/text_utils.h"
#include "settings/yaml_scalars.h"

namespace corvane {
namespace {

// YAML reads a key only when its colon follows within 1024 characters.
constexpr std::size_t LONGEST_SIMPLE_KEY = 1000;

// What a reader refuses, or takes for a line's end.
bool needs_escape(char32_t character) {
  return character < 0x20 || (character >= 0x7F && character < 0xA0) || character == 0x2028 ||
         character == 0x2029 || character == 0xFEFF || character == 0xFFFE || character == 0xFFFF;
}

bool reads_back_plain(std::string_view text) {
  constexpr std::string_view INDICATORS = ",[]{}#&*!|>'\"%@`";
  const auto is_blank_at = [&](std::size_t index) { return index >= text.size() || text[index] == ' '; };
  const bool opens_structure =
      INDICATORS.find(text[0]) != std::string_view::npos ||
      (std::string_view("-?:").find(text[0]) != std::string_view::npos && is_blank_at(1)) ||
      text.starts_with("---") || text.starts_with("...");
  if (opens_structure || text.front() == ' ' || text.back() == ' ' || text == "=" || text == "<<")
    return false;
  for (std::size_t i = 0; i < text.size(); ++i) {
    if ((text[i] == ':' && is_blank_at(i + 1)) || (text[i] == ' ' && text[i + 1] == '#')) return false;
  }
  return read_plain_scalar(text).as<std::string>() != nullptr;
}

std::string write_escaped(const std::u32string& characters) {
  std::string written = "\"";
  for (const char32_t character : characters) {
    if (character == U'"' || character == U'\\') {
      written += '\\';
      written += static_cast<char>(character);
    } else if (character == U'\n') {
      written += "\\n";
    } else if (character == U'\t') {
      written += "\\t";
    } else if (needs_escape(character)) {
      written += fmt::format("\\u{:04X}", static_cast<unsigned>(character));
    } else {
      written += from_code_points({&character, 1});
    }
  }
  return written + '"';
}

std::string write_text(const std::string& text) {
  if (text.empty()) return "''";
  const std::u32string characters = to_code_points(text);
  if (from_code_points(characters) != text) throw std::invalid_argument("a text is no valid UTF-8");
  if (std::any_of(characters.begin(), characters.end(), needs_escape)) return write_escaped(characters);
  if (reads_back_plain(text)) return text;
  std::string quoted = "'";
  for (const char character : text) quoted.append(character == '\'' ? 2 : 1, character);
  return quoted + "'";
}

std::string write_real(double value) {
  if (std::isnan(value)) return ".nan";
  if (std::isinf(value)) return value > 0 ? ".inf" : "-.inf";
  std::string text = fmt::format("{}", value);
  // Without a point it would be a whole number or a text.
  if (text.find('.') == std::string::npos) text.insert(std::min(text.find('e'), text.size()), ".0");
  return text;
}

std::string write_scalar(const ConfigValue& value) {
  if (const auto* text = value.as<std::string>()) return write_text(*text);
  if (const auto* flag = value.as<bool>()) return *flag ? "true" : "false";
  if (const auto* whole = value.as<std::int64_t>()) return fmt::format("{}", *whole);
  if (const auto* real = value.as<double>()) return write_real(*real);
  if (const auto* time = value.as<ConfigTimestamp>()) return time->text;
  if (value.as<ConfigSequence>()) return "[]";
  return value.as<ConfigMapping>() ? "{}" : "null";
}

class Writer {
 public:
  // Begins where the text stands, at column `indent`.
  void write(const ConfigMapping& entries, std::size_t indent) {
    bool first = true;
    for (const auto& [key, value] : entries) {
      if (!first) text.append(indent, ' ');
      first = false;
      const std::string name = write_scalar(key);
      if (name.size() > LONGEST_SIMPLE_KEY) {
        text += "? " + name + '\n' + std::string(indent, ' ') + ':';
      } else {
        text += name + ':';
      }
      if (const auto* nested = value.as<ConfigMapping>(); nested && !nested->empty()) {
        text += '\n' + std::string(indent + 2, ' ');
        write(*nested, indent + 2);
      } else if (const auto* items = value.as<ConfigSequence>(); items && !items->empty()) {
        text += '\n' + std::string(indent, ' ');
        write(*items, indent);
      } else {
        text += ' ' + write_scalar(value) + '\n';
      }
    }
  }

  void write(const ConfigSequence& items, std::size_t indent) {
    bool first = true;
    for (const auto& value : items) {
      if (!first) text.append(indent, ' ');
      first = false;
      text += "- ";
      if (const auto* nested = value.as<ConfigMapping>(); nested && !nested->empty()) {
        write(*nested, indent + 2);
      } else if (const auto* inner = value.as<ConfigSequence>(); inner && !inner->empty()) {
        write(*inner, indent + 2);
      } else {
        text += write_scalar(value) + '\n';
      }
    }
  }

  std::string text;
};

}  // namespace

std::string write_yaml(const ConfigMapping& root) {
  if (root.empty()) return "{}\n";
  Writer writer;
  writer.write(root, 0);
  return std::move(writer.text);
}

}  // namespace corvane
