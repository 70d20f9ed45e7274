#include "features/chat/chat_templates.h"

#include <algorithm>
#include <tuple>

#include "settings/lenient_values.h"

namespace corvane {
namespace {

constexpr const char* TEMPLATES_KEY = "input.auto_type_templates";
constexpr const char* ACTIVE_KEY = "input.auto_type_active_template";
constexpr const char* LAST_TEXT_KEY = "input.auto_type_text";
constexpr const char* QUICK_PHRASES_KEY = "input.auto_type_quick_phrases";

// The backslash with its letter and digit is how the game writes a colour; it is sent as it stands.
const std::vector<ChatTemplate>& builtin_templates() {
  static const std::vector<ChatTemplate> templates = {
      {"賣加速術", R"(加速3次\f21300 通體各\f3500)"},
      {"巡邏喊話", "巡邏中，歡迎私訊。\n有需要請密。"},
      {"晚間收單", "晚間收單中。\n需要請直接留訊。"},
      {"固定廣播", R"(Corvane 一鍵話卷記憶，搜尋\f2Corvane 一鍵記憶\f3免費下載，省時又省力)"},
  };
  return templates;
}

const QuickPhrases DEFAULT_QUICK_PHRASES = {"加速 通體", "你有隊伍 要退隊才能通體", "組隊 才能通體", "謝~"};

bool has_name(const std::vector<ChatTemplate>& rows, const std::string& name) {
  return std::ranges::find(rows, name, &ChatTemplate::name) != rows.end();
}

std::string read_field(const ConfigMapping& fields, std::string_view name) {
  const ConfigValue* value = fields.find(name);
  return value ? read_entry(*value) : "";
}

std::vector<ChatTemplate> usable_templates(const ConfigValue& stored) {
  std::vector<ChatTemplate> rows;
  const auto* items = stored.as<ConfigSequence>();
  if (items == nullptr) return rows;
  for (const ConfigValue& item : *items) {
    const auto* fields = item.as<ConfigMapping>();
    if (fields == nullptr) continue;
    ChatTemplate row{read_field(*fields, "name"), read_field(*fields, "text")};
    if (!row.name.empty() && !row.text.empty() && !has_name(rows, row.name)) rows.push_back(std::move(row));
  }
  return rows;
}

ConfigValue to_setting(const std::vector<ChatTemplate>& rows) {
  ConfigSequence items;
  for (const ChatTemplate& row : rows) items.push_back(ConfigMapping{{"name", row.name}, {"text", row.text}});
  return items;
}

}  // namespace

const std::string& ChatTemplates::active_text() const {
  const auto active = std::ranges::find(rows, active_name, &ChatTemplate::name);
  return active != rows.end() ? active->text : rows.front().text;
}

ChatTemplates load_chat_templates(ConfigManager& settings) {
  ChatTemplates templates{usable_templates(settings.get(TEMPLATES_KEY, {})), {}};
  if (!templates.rows.empty()) {
    templates.active_name = read_entry(settings.get(ACTIVE_KEY, {}));
    if (!has_name(templates.rows, templates.active_name)) templates.active_name = templates.rows.front().name;
    return templates;
  }

  const std::string last_text = read_entry(settings.get(LAST_TEXT_KEY, {}));
  templates.rows =
      last_text.empty() ? builtin_templates() : std::vector<ChatTemplate>{{"自訂模板", last_text}};
  templates.active_name = templates.rows.front().name;
  // When the file can't be written, the log says so and the next start seeds them again.
  std::ignore =
      settings.store({{TEMPLATES_KEY, to_setting(templates.rows)}, {ACTIVE_KEY, templates.active_name}});
  return templates;
}

QuickPhrases load_quick_phrases(ConfigManager& settings) {
  const std::optional<ConfigValue> stored = settings.get(QUICK_PHRASES_KEY);
  if (!stored) return DEFAULT_QUICK_PHRASES;

  QuickPhrases phrases;
  if (const auto* items = stored->as<ConfigSequence>()) {
    for (std::size_t i = 0; i < std::min(items->size(), phrases.size()); ++i)
      phrases[i] = read_entry((*items)[i]);
  }
  if (std::any_of(phrases.begin(), phrases.end(), [](const auto& phrase) { return !phrase.empty(); }))
    return phrases;

  std::ignore = settings.store(
      {{QUICK_PHRASES_KEY, ConfigSequence(DEFAULT_QUICK_PHRASES.begin(), DEFAULT_QUICK_PHRASES.end())}});
  return DEFAULT_QUICK_PHRASES;
}

}  // namespace corvane
