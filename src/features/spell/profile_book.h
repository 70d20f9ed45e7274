#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "features/spell/cast_sequence.h"

namespace corvane {

struct SpellProfile {
  std::string name;  // trimmed, never empty
  CastSequence steps;
  bool operator==(const SpellProfile&) const = default;
};

// What became of an edit, in the player's words. A refused edit has changed nothing.
struct ProfileEdit {
  bool done;
  std::string text;
};

// The player's spell profiles. There is always at least one, names are unique, and the active profile is
// one of them. Names are compared without the white space around them, in their exact letter case.
class ProfileBook {
 public:
  // Of several profiles with one name the first is kept. Without any, there is one with `fallback`.
  explicit ProfileBook(std::vector<SpellProfile> profiles = {}, std::string_view active_name = {},
                       CastSequence fallback = default_cast_sequence());

  const std::vector<SpellProfile>& profiles() const { return profiles_; }
  const SpellProfile& active() const;

  // An unknown name leaves the active profile as it is.
  void activate(std::string_view name);

  // `keys` as the player typed them: a blank text stands for the default sequence.
  ProfileEdit add(std::string_view name, std::string_view keys);
  // A blank new name keeps the old one.
  ProfileEdit change(std::string_view name, std::string_view new_name, std::string_view keys);
  ProfileEdit remove(std::string_view name);

 private:
  std::vector<SpellProfile>::iterator find(std::string_view name);

  std::vector<SpellProfile> profiles_;
  std::string active_name_;
};

}  // namespace corvane
