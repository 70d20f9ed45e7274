#pragma once

#include <chrono>
#include <cstddef>
#include <functional>
#include <stdexcept>
#include <string_view>

// Typing text that no key of the layout has to offer: Chinese, emoji, and plain letters whatever
// layout and Caps Lock are in force.
namespace corvane::platform {

// How a step that is made of several strokes waits between them. False: end early, the strokes sent
// so far stand. Whoever passes it may let other strokes in meanwhile.
using Pause = std::function<bool(std::chrono::microseconds)>;

struct ReaderHangs : std::runtime_error {
  ReaderHangs() : std::runtime_error("the program that is typed into doesn't respond") {}
};

// Types into the window that has the keyboard focus and waits `delay` after every character. Answers how
// many characters went in, counted from the text's start: fewer when one was refused or `pause` said so.
// No character is ever a control key: a line feed doesn't press Return. No key stays down. Throws
// `ReaderHangs` when the window's program doesn't take in what was typed so far.
std::size_t type_text(std::u32string_view text, std::chrono::milliseconds delay, const Pause& pause);

}  // namespace corvane::platform
