#pragma once

#include <string>
#include <utility>

namespace corvane {

// What a text's colour means.
enum class TextColor { Info, Success, Warning, Danger, Muted };

// What the player reads of how things stand. Whoever words it knows what it means.
struct Status {
  std::string text;
  TextColor color = TextColor::Info;
  bool operator==(const Status&) const = default;
};

inline Status info(std::string text) {
  return {std::move(text), TextColor::Info};
}
inline Status success(std::string text) {
  return {std::move(text), TextColor::Success};
}
inline Status warning(std::string text) {
  return {std::move(text), TextColor::Warning};
}
inline Status danger(std::string text) {
  return {std::move(text), TextColor::Danger};
}
inline Status muted(std::string text) {
  return {std::move(text), TextColor::Muted};
}

}  // namespace corvane
