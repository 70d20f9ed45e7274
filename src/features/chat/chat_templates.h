#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace corvane {

// A named text for the game's chat; each of its lines is one message.
struct ChatTemplate {
  std::string name;
  std::string text;
  bool operator==(const ChatTemplate&) const = default;
};

// The messages of a text: its lines without the white space around them, and without the empty ones.
std::vector<std::string> chat_messages(std::string_view text);

// What became of an edit, in the player's words. A refused edit has changed nothing.
struct TemplateEdit {
  bool done;
  std::string text;
};

// The player's templates. There is always at least one, names are unique in their exact letter case, and the
// active template is one of them: the one whose text stands ready to be said.
class ChatTemplates {
 public:
  // Of several templates with one name the first is kept; an unknown active name means the first. `rows`
  // holds at least one, each with a name and a text.
  ChatTemplates(std::vector<ChatTemplate> rows, std::string_view active_name);

  const std::vector<ChatTemplate>& rows() const { return rows_; }
  const ChatTemplate& active() const;

  // Names and texts count without the white space around them. The template that was added or changed becomes
  // the active one; after a removal it's the first.
  TemplateEdit activate(std::string_view name);
  TemplateEdit add(ChatTemplate added);
  TemplateEdit change(std::string_view name, ChatTemplate changed);
  TemplateEdit remove(std::string_view name);

 private:
  std::vector<ChatTemplate>::iterator find(std::string_view name);

  std::vector<ChatTemplate> rows_;
  std::string active_name_;
};

}  // namespace corvane
