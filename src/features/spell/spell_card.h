#pragma once

#include <functional>
#include <string>
#include <vector>

#include "features/status_card.h"

namespace corvane {

// "自動施法": the spell profiles, and the cast under way.
class SpellCard : public StatusCard {
 public:
  // Names and keys come as typed.
  struct Actions {
    std::function<void(std::string name)> choose_profile;
    std::function<void(std::string name, std::string keys)> add_profile;
    std::function<void(std::string chosen, std::string name, std::string keys)> save_profile;
    std::function<void(std::string chosen)> delete_profile;
    std::function<void()> cast;  // the chosen profile
    std::function<void()> stop;
  };
  virtual void bind(Actions actions) = 0;

  // The chosen profile's name and keys stand ready to be edited.
  virtual void show_profiles(std::vector<std::string> names, std::string chosen, std::string keys) = 0;
};

}  // namespace corvane
