#include "game/window_search.h"

#include <unicode/uchar.h>

#include <algorithm>
#include <chrono>
#include <filesystem>

#include "base/text_utils.h"
#include "base/timed_wait.h"
#include "platform/window_calls.h"

namespace corvane {
namespace {

constexpr int EQUAL_SCORE = 1000;
constexpr int CONTAINED_SCORE = 900;
constexpr int WORD_SCORE = 500;
constexpr int KEYWORD_SCORE = 200;

// More of a title doesn't count, measured in UTF-16.
constexpr std::size_t LONGEST_TITLE = 510;

bool contains(std::string_view text, std::string_view part) {
  return text.find(part) != std::string_view::npos;
}

bool is_separator(char32_t character) {
  return is_white_space(character) ||
         std::u32string_view(U"-_:/|\\(){}[]<>").find(character) != std::u32string_view::npos;
}

bool is_digit(char32_t character) {
  const int type = u_getIntPropertyValue(static_cast<UChar32>(character), UCHAR_NUMERIC_TYPE);
  return type == U_NT_DECIMAL || type == U_NT_DIGIT;
}

// The words that tell one game from another: no single characters and no mere numbers.
std::vector<std::u32string> telling_words(std::string_view title) {
  std::vector<std::u32string> words(1);
  for (const char32_t character : to_code_points(title)) {
    if (is_separator(character)) {
      words.emplace_back();
    } else {
      words.back() += character;
    }
  }
  std::erase_if(words, [](const std::u32string& word) {
    return word.size() < 2 || std::ranges::all_of(word, is_digit);
  });
  return words;
}

// Browsers and chat programs put what they show before their own name: a page about the game, or its players'
// group.
constexpr std::string_view SHOWING_PROGRAMS[] = {"firefox", "chrome",   "chromium", "edge",     "brave",
                                                 "opera",   "vivaldi",  "discord",  "telegram", "slack",
                                                 "skype",   "whatsapp", "signal",   "messenger"};

std::string read_title(WindowHandle window) {
  std::u32string title = to_code_points(platform::GetWindowTextW(window));
  std::size_t units = 0;
  const auto end = std::ranges::find_if(title, [&](char32_t character) {
    units += character > 0xFFFF ? 2 : 1;
    return units > LONGEST_TITLE;
  });
  title.erase(end, title.end());
  return trim(from_code_points(title));
}

// The client area, or the whole window where that can't be measured.
std::optional<WindowRecord> measure(WindowHandle window, const std::string& title) {
  const auto whole = platform::GetWindowRect(window);
  if (!whole || whole->right <= whole->left || whole->bottom <= whole->top) return std::nullopt;
  const auto client = platform::GetClientRect(window);
  const auto origin = platform::ClientToScreen(window, {0, 0});
  if (client && origin && client->right > 0 && client->bottom > 0) {
    return WindowRecord{window, origin->x, origin->y, client->right, client->bottom, title};
  }
  return WindowRecord{window, whole->left, whole->top, whole->right - whole->left, whole->bottom - whole->top,
                      title};
}

}  // namespace

std::vector<WindowRecord> find_windows(const WindowSearch& search) {
  struct Candidate {
    std::pair<int, std::int64_t> rank;  // score, then area
    WindowRecord window;
  };
  std::vector<Candidate> found;  // front to back
  platform::EnumWindows([&](WindowHandle handle) {
    const std::string title = read_title(handle);
    if (contains_any_keyword(title, search.exclude_titles) || only_shows_the_game(title, search.title))
      return true;
    int score = window_title_match_score(search.title, title);
    if (score == 0 && contains_any_keyword(title, search.fallback_keywords)) score = KEYWORD_SCORE;
    if (score < std::max(1, search.min_match_score)) return true;
    if (auto window = measure(handle, title)) {
      const std::pair rank{score, std::int64_t{window->width} * window->height};
      found.push_back({rank, *std::move(window)});
    }
    return true;
  });
  if (found.empty()) return {};

  const auto best = std::ranges::max_element(found, {}, &Candidate::rank);
  // A folder may have the game's very title.
  const std::string program = program_name(best->window.handle);
  auto chosen = std::ranges::find_if(found, [&](const Candidate& candidate) {
    return candidate.window.title == best->window.title && can_be_played(candidate.window) &&
           program_name(candidate.window.handle) == program;
  });
  if (chosen == found.end()) chosen = best;
  std::rotate(found.begin(), chosen, chosen + 1);
  std::stable_sort(found.begin() + 1, found.end(),
                   [](const Candidate& left, const Candidate& right) { return left.rank > right.rank; });
  std::vector<WindowRecord> windows;
  for (Candidate& candidate : found) windows.push_back(std::move(candidate.window));
  return windows;
}

std::optional<WindowRecord> find_window_rect(const WindowSearch& search) {
  const std::vector<WindowRecord> found = find_windows(search);
  return found.empty() ? std::nullopt : std::optional(found.front());
}

std::optional<WindowRecord> measure_window(WindowHandle handle) {
  bool listed = false;
  platform::EnumWindows([&](WindowHandle window) { return !(listed = window == handle); });
  return listed ? measure(handle, read_title(handle)) : std::nullopt;
}

bool can_be_played(const WindowRecord& window) {
  return window.width >= 640 && window.height >= 480 && !platform::IsIconic(window.handle);
}

std::string program_name(WindowHandle handle) {
  return std::filesystem::path(platform::GetWindowModuleFileName(handle)).filename().string();
}

std::string normalize_window_title(std::string_view title) {
  return collapse_white_space(to_lower(trim(title)));
}

int window_title_match_score(std::string_view expected_title, std::string_view window_title) {
  const std::string expected = normalize_window_title(expected_title);
  const std::string title = normalize_window_title(window_title);
  const int length = static_cast<int>(text_length(expected));
  if (expected.empty()) return 1;
  if (title.empty()) return 0;
  if (title == expected) return EQUAL_SCORE + length;
  if (contains(title, expected)) return CONTAINED_SCORE + length;
  int score = 0;
  for (const std::u32string& word : telling_words(expected)) {
    if (contains(title, from_code_points(word))) {
      score = std::max(score, WORD_SCORE + static_cast<int>(word.size()));
    }
  }
  return score;
}

bool only_shows_the_game(std::string_view window_title, std::string_view wanted_title) {
  const std::string title = normalize_window_title(window_title);
  const std::string wanted = normalize_window_title(wanted_title);
  std::size_t program = 0;
  for (const std::string_view separator : {" - ", " – ", " — ", " | "}) {
    if (const auto at = title.rfind(separator); at != title.npos)
      program = std::max(program, at + separator.size());
  }
  // Whole words: a character may be called Braveheart.
  return std::ranges::any_of(telling_words(title.substr(program)), [&](const std::u32string& word) {
    const std::string name = from_code_points(word);
    return std::ranges::find(SHOWING_PROGRAMS, name) != std::end(SHOWING_PROGRAMS) && !contains(wanted, name);
  });
}

bool contains_any_keyword(std::string_view window_title, const std::vector<std::string>& keywords) {
  const std::string title = normalize_window_title(window_title);
  return std::ranges::any_of(keywords, [&](const std::string& keyword) {
    const std::string wanted = normalize_window_title(keyword);
    return !wanted.empty() && contains(title, wanted);
  });
}

bool ensure_window_foreground(WindowHandle handle, int retries, int wait_ms, const std::stop_token& stop) {
  if (handle == NO_WINDOW || !platform::IsWindow(handle)) return false;
  for (int attempt = 1; !stop.stop_requested(); ++attempt) {
    if (get_foreground_window_handle() == handle) return true;
    platform::RestoreWindow(handle);
    if (platform::SetForegroundWindow(handle, stop)) return true;
    if (attempt >= retries || !wait_for(stop, std::chrono::milliseconds(wait_ms))) return false;
  }
  return false;
}

WindowHandle get_foreground_window_handle() {
  return platform::GetForegroundWindow();
}

}  // namespace corvane
