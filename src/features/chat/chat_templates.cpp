#include "features/chat/chat_templates.h"

#include <algorithm>
#include <utility>

#include "base/text_utils.h"

namespace corvane {
namespace {

// Besides the usual line feeds, what other programs' texts bring along when they are pasted.
bool ends_line(char32_t character) {
  return (character >= U'\n' && character <= U'\r') || (character >= 0x1C && character <= 0x1E) ||
         character == 0x85 || character == 0x2028 || character == 0x2029;
}

ChatTemplate trimmed(const ChatTemplate& row) {
  return {trim(row.name), trim(row.text)};
}

}  // namespace

std::vector<std::string> chat_messages(std::string_view text) {
  std::vector<std::string> messages;
  std::u32string line;
  const auto end_line = [&] {
    if (std::string message = trim(from_code_points(line)); !message.empty()) {
      messages.push_back(std::move(message));
    }
    line.clear();
  };
  for (const char32_t character : to_code_points(text)) {
    if (ends_line(character)) {
      end_line();
    } else {
      line += character;
    }
  }
  end_line();
  return messages;
}

ChatTemplates::ChatTemplates(std::vector<ChatTemplate> rows, std::string_view active_name) {
  for (ChatTemplate& row : rows) {
    if (find(row.name) == rows_.end()) rows_.push_back(std::move(row));
  }
  const auto active = find(active_name);
  active_name_ = active != rows_.end() ? active->name : rows_.front().name;
}

const ChatTemplate& ChatTemplates::active() const {
  return *std::ranges::find(rows_, active_name_, &ChatTemplate::name);
}

TemplateEdit ChatTemplates::activate(std::string_view name) {
  const auto row = find(trim(name));
  if (row == rows_.end()) return {false, "模板不存在"};
  active_name_ = row->name;
  return {true, "已套用模板：" + row->name};
}

TemplateEdit ChatTemplates::add(ChatTemplate added) {
  added = trimmed(added);
  if (added.name.empty()) return {false, "新增失敗：模板名稱不可空白"};
  if (added.text.empty()) return {false, "新增失敗：模板內容不可空白"};
  if (find(added.name) != rows_.end()) return {false, "新增失敗：模板名稱重複"};
  active_name_ = added.name;
  rows_.push_back(std::move(added));
  return {true, "已新增模板：" + active_name_};
}

TemplateEdit ChatTemplates::change(std::string_view name, ChatTemplate changed) {
  const std::string old_name = trim(name);
  changed = trimmed(changed);
  if (old_name.empty()) return {false, "更新失敗：請先選擇模板"};
  if (changed.name.empty()) return {false, "更新失敗：模板名稱不可空白"};
  if (changed.text.empty()) return {false, "更新失敗：模板內容不可空白"};
  const auto row = find(old_name);
  if (row == rows_.end()) return {false, "更新失敗：模板不存在"};
  if (changed.name != old_name && find(changed.name) != rows_.end()) return {false, "更新失敗：模板名稱重複"};
  active_name_ = changed.name;
  *row = std::move(changed);
  return {true, "已更新模板：" + active_name_};
}

TemplateEdit ChatTemplates::remove(std::string_view name) {
  const std::string removed = trim(name);
  if (removed.empty()) return {false, "刪除失敗：請先選擇模板"};
  const auto row = find(removed);
  if (row == rows_.end()) return {false, "刪除失敗：模板不存在"};
  if (rows_.size() == 1) return {false, "刪除失敗：至少保留一個模板"};
  rows_.erase(row);
  active_name_ = rows_.front().name;
  return {true, "已刪除模板：" + removed};
}

std::vector<ChatTemplate>::iterator ChatTemplates::find(std::string_view name) {
  return std::ranges::find(rows_, name, &ChatTemplate::name);
}

}  // namespace corvane
