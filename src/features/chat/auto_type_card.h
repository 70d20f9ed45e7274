#pragma once

#include <functional>
#include <string>
#include <vector>

#include "features/chat/chat_templates.h"
#include "features/status_card.h"

namespace corvane {

// "自動打字": the chat templates, and the run that repeats the lines of a text.
class AutoTypeCard : public StatusCard {
 public:
  struct Actions {
    std::function<void(const std::string& text, double interval_sec)> start;
    std::function<void()> stop;
    std::function<void(const std::string& name)> apply_template;
    std::function<void(const ChatTemplate& added)> add_template;
    std::function<void(const std::string& name, const ChatTemplate& changed)> update_template;
    std::function<void(const std::string& name)> delete_template;
  };
  virtual void bind(Actions actions) = 0;

  // The active template is the chosen one, and its text stands ready to be started or edited.
  virtual void show_templates(const ChatTemplates& templates) = 0;
  virtual void show_interval(double seconds) = 0;
};

}  // namespace corvane
