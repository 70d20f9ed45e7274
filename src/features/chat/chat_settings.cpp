#include "features/chat/chat_settings.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <optional>
#include <tuple>

#include "log/logger.h"
#include "settings/lenient_values.h"

namespace corvane {
namespace {

constexpr const char* TEMPLATES_KEY = "input.auto_type_templates";
constexpr const char* ACTIVE_KEY = "input.auto_type_active_template";
constexpr const char* LAST_TEXT_KEY = "input.auto_type_text";
constexpr const char* QUICK_PHRASES_KEY = "input.auto_type_quick_phrases";
constexpr const char* INTERVAL_KEY = "input.auto_type_interval_sec";
constexpr const char* SEND_ENTER_KEY = "input.auto_type_send_enter";

// The backslash with its letter and digit is how the game writes a colour; it is sent as it stands.
std::vector<ChatTemplate> builtin_templates() {
  return {
      {"賣加速術", R"(加速3次\f21300 通體各\f3500)"},
      {"巡邏喊話", "巡邏中，歡迎私訊。\n有需要請密。"},
      {"晚間收單", "晚間收單中。\n需要請直接留訊。"},
      {"固定廣播", R"(Corvane 一鍵話卷記憶，搜尋\f2Corvane 一鍵記憶\f3免費下載，省時又省力)"},
  };
}

const QuickPhrases DEFAULT_QUICK_PHRASES = {"加速 通體", "你有隊伍 要退隊才能通體", "組隊 才能通體", "謝~"};

// A list, where an empty value counts as one, too. None: the file holds something else, which is the
// player's.
std::optional<ConfigSequence> read_list(const ConfigManager& settings, const char* key) {
  const ConfigValue stored = settings.get(key, ConfigValue());
  if (const auto* items = stored.as<ConfigSequence>()) return *items;
  if (!read_truth(stored)) return ConfigSequence();
  logging::root.warning("設定 {} 不是清單，改用預設值，檔案內容保留不變", key);
  return std::nullopt;
}

std::string read_field(const ConfigMapping& fields, std::string_view name) {
  const ConfigValue* value = fields.find(name);
  return value ? read_entry(*value) : "";
}

std::vector<ChatTemplate> usable_templates(const ConfigSequence& items) {
  std::vector<ChatTemplate> rows;
  for (const ConfigValue& item : items) {
    const auto* fields = item.as<ConfigMapping>();
    if (fields == nullptr) continue;
    ChatTemplate row{read_field(*fields, "name"), read_field(*fields, "text")};
    if (!row.name.empty() && !row.text.empty()) rows.push_back(std::move(row));
  }
  return rows;
}

ConfigValue to_setting(const std::vector<ChatTemplate>& rows) {
  ConfigSequence items;
  for (const ChatTemplate& row : rows) items.push_back(ConfigMapping{{"name", row.name}, {"text", row.text}});
  return items;
}

}  // namespace

ChatTemplates load_chat_templates(ConfigManager& settings) {
  const auto stored = read_list(settings, TEMPLATES_KEY);
  if (auto rows = usable_templates(stored.value_or(ConfigSequence())); !rows.empty()) {
    return {std::move(rows), read_entry(settings.get(ACTIVE_KEY, {}))};
  }

  const std::string last_text = read_entry(settings.get(LAST_TEXT_KEY, {}));
  const ChatTemplates templates(
      last_text.empty() ? builtin_templates() : std::vector<ChatTemplate>{{"自訂模板", last_text}}, {});
  // When the file can't be written, the log says so and the next start seeds them again.
  if (stored) {
    std::ignore = settings.store(
        {{TEMPLATES_KEY, to_setting(templates.rows())}, {ACTIVE_KEY, templates.active().name}});
  }
  return templates;
}

QuickPhrases load_quick_phrases(ConfigManager& settings) {
  if (!settings.get(QUICK_PHRASES_KEY)) return DEFAULT_QUICK_PHRASES;
  const auto stored = read_list(settings, QUICK_PHRASES_KEY);
  if (!stored) return DEFAULT_QUICK_PHRASES;

  QuickPhrases phrases;
  std::transform(stored->begin(), stored->begin() + std::min(std::ssize(*stored), std::ssize(phrases)),
                 phrases.begin(), read_entry);
  if (std::ranges::any_of(phrases, [](const std::string& phrase) { return !phrase.empty(); })) return phrases;

  std::ignore = settings.store(
      {{QUICK_PHRASES_KEY, ConfigSequence(DEFAULT_QUICK_PHRASES.begin(), DEFAULT_QUICK_PHRASES.end())}});
  return DEFAULT_QUICK_PHRASES;
}

double load_auto_type_interval_sec(const ConfigManager& settings) {
  return real_setting(settings, INTERVAL_KEY, DEFAULT_AUTO_TYPE_INTERVAL_SEC, AUTO_TYPE_INTERVAL_SEC);
}

bool store_chat_templates(ConfigManager& settings, const ChatTemplates& templates, TemplateChange change) {
  SettingUpdates updates;
  if (change == TemplateChange::Rows) updates.emplace_back(TEMPLATES_KEY, to_setting(templates.rows()));
  updates.emplace_back(ACTIVE_KEY, templates.active().name);
  updates.emplace_back(LAST_TEXT_KEY, templates.active().text);
  return settings.store(updates);
}

bool store_auto_type_start(ConfigManager& settings, const std::vector<std::string>& messages,
                           double interval_sec) {
  return settings.store({{LAST_TEXT_KEY, fmt::format("{}", fmt::join(messages, "\n"))},
                         {INTERVAL_KEY, interval_sec},
                         {SEND_ENTER_KEY, true}});
}

}  // namespace corvane
