#pragma once

#include <span>
#include <string_view>

// What a text's colour means. The colours stand on a light ground.
namespace corvane {

enum class TextColor { Info, Success, Warning, Danger, Muted };

std::string_view hex_color(TextColor color);

// A word that gives a status its colour.
struct StatusWord {
  std::string_view word;
  TextColor color;
};

// The colour of the first word in the list that the text holds, so the gravest words come first.
TextColor resolve_status_color(std::string_view text, std::span<const StatusWord> words,
                               TextColor otherwise = TextColor::Info);

}  // namespace corvane
