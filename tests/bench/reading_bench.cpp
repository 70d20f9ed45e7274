#include <fmt/format.h>
#include <unicode/normalizer2.h>

#include <QGuiApplication>
#include <algorithm>
#include <chrono>
#include <map>
#include <set>
#include <stdexcept>

#include "base/text_utils.h"
#include "platform/screen_camera.h"
#include "screen/reader/reader_settings.h"
#include "screen/reader/region_reader.h"
#include "screen/text_engine_settings.h"
#include "tests/support/game_texts.h"
#include "tests/support/temp_folder.h"

// How much of the game's text is read right, and how long it takes.
namespace corvane {
namespace {

using testing_support::GameTextPlace;
using Clock = std::chrono::steady_clock;

double ms_since(Clock::time_point start) {
  return std::chrono::duration<double, std::milli>(Clock::now() - start).count();
}

// Without blanks, and with one form for each kind of punctuation: fonts differ in these, readers don't care.
std::u32string essence(const std::string& text) {
  static const std::map<char32_t, char32_t> SAME{{U'。', U'.'}, {U'、', U','}, {U'【', U'['}, {U'】', U']'}};
  UErrorCode error = U_ZERO_ERROR;
  const auto* const forms = icu::Normalizer2::getNFKCInstance(error);
  std::string normal;
  forms->normalize(icu::UnicodeString::fromUTF8(text), error).toUTF8String(normal);
  std::u32string result;
  for (const char32_t character : to_code_points(normal)) {
    if (is_white_space(character)) continue;
    const auto same = SAME.find(character);
    result += same == SAME.end() ? character : same->second;
  }
  return result;
}

std::size_t distance(const std::u32string& a, const std::u32string& b) {
  std::vector<std::size_t> row(b.size() + 1);
  for (std::size_t j = 0; j < row.size(); ++j) row[j] = j;
  for (std::size_t i = 1; i <= a.size(); ++i) {
    std::size_t diagonal = std::exchange(row[0], i);
    for (std::size_t j = 1; j <= b.size(); ++j) {
      const std::size_t changed = diagonal + (a[i - 1] != b[j - 1]);
      diagonal = std::exchange(row[j], std::min({row[j] + 1, row[j - 1] + 1, changed}));
    }
  }
  return row.back();
}

std::string digits(const std::u32string& text) {
  std::string result;
  for (const char32_t character : text) {
    if (character >= U'0' && character <= U'9') result += char(character);
  }
  return result;
}

struct Tally {
  std::size_t characters = 0, wrong = 0, not_shown = 0;
  std::size_t numbers = 0, right_numbers = 0, lines = 0;
  double ms = 0, ms_again = 0;
  int pictures = 0;
};

// As the text reader has it that a player starts with the default settings.
RegionReader open_reader(const ConfigManager& settings, const ReaderSettings& own) {
  const auto open = [&](const RecognitionOverrides& overrides) {
    OpenedTextEngine opened = open_text_engine(settings, overrides, {VISION_MODULE});
    if (!opened.engine) throw std::runtime_error(opened.error);
    return opened;
  };
  OpenedTextEngine first = open({});
  TextEngines engines{std::move(first.engine), open(*own.secondary_engine).engine};
  return RegionReader(std::move(engines), *first.vision, own.recognition);
}

void measure(RegionReader& reader, double min_score, GameTextPlace place, std::mt19937& random,
             Tally& tally) {
  const auto [truth, picture] = draw_game_text(place, random);
  ScreenRegion region{"chat", picture, {0, 0, picture.width(), picture.height()}, std::nullopt};
  const auto start = Clock::now();
  const std::vector<OcrLine> lines = reader.read(region, {});
  tally.ms += ms_since(start);
  region.frame = picture.copy();
  const auto again = Clock::now();
  reader.read(region, {});
  tally.ms_again += ms_since(again);
  ++tally.pictures;

  struct Read {
    std::u32string text;
    bool shown;
  };
  std::vector<Read> read;
  for (const OcrLine& line : lines) read.push_back({essence(line.text), line.score >= min_score});
  // A text that stands there twice is shown once.
  for (const std::string& line : std::set(truth.begin(), truth.end())) {
    const std::u32string wanted = essence(line);
    const auto best = std::min_element(read.begin(), read.end(), [&](const auto& a, const auto& b) {
      return distance(wanted, a.text) < distance(wanted, b.text);
    });
    ++tally.lines;
    tally.characters += wanted.size();
    const bool found = best != read.end();
    const std::size_t wrong = found ? std::min(wanted.size(), distance(wanted, best->text)) : wanted.size();
    tally.wrong += wrong;
    if (!found || !best->shown) tally.not_shown += wanted.size() - wrong;
    if (const std::string number = digits(wanted); !number.empty()) {
      ++tally.numbers;
      tally.right_numbers += found && digits(best->text) == number;
    }
    if (found) read.erase(best);
  }
}

int run() {
  const auto start = Clock::now();
  const testing_support::TempFolder folder;
  const ConfigManager settings(folder.write("settings.yaml", "a: 1\n"));
  const ReaderSettings own = read_reader_settings(settings, false);
  RegionReader reader = open_reader(settings, own);
  fmt::print("text engines: started in {:.0f} ms\n", ms_since(start));
  // Right characters, and how many of them are sure enough to be shown.
  fmt::print("{:<22}{:>12}{:>9}{:>13}{:>11}{:>14}{:>14}\n", "reads", "characters", "shown", "numbers",
             "ms a line", "ms a picture", "ms unchanged");
  const struct {
    const char* name;
    GameTextPlace place;
    int count;
  } rows[] = {{"bars", GameTextPlace::Bar, 100},
              {"one or two digits", GameTextPlace::LowBar, 100},
              {"messages", GameTextPlace::Message, 100},
              {"chat boxes 600x300", GameTextPlace::ChatBox, 8},
              {"chat on grass, walls", GameTextPlace::OpenChat, 8},
              {"the world 1024x600", GameTextPlace::World, 8}};
  for (const auto& row : rows) {
    std::mt19937 random(2024);
    Tally tally;
    for (int i = 0; i < row.count; ++i) measure(reader, own.filter.min_score, row.place, random, tally);
    const std::size_t right = tally.characters - tally.wrong;
    const double percent = 100.0 / double(tally.characters);
    fmt::print("{:<22}{:>11.1f}%{:>8.1f}%{:>13}{:>11.1f}{:>14.1f}{:>14.3f}\n", row.name,
               percent * double(right), percent * double(right - tally.not_shown),
               fmt::format("{} of {}", tally.right_numbers, tally.numbers), tally.ms / double(tally.lines),
               tally.ms / tally.pictures, tally.ms_again / tally.pictures);
  }

  platform::ScreenCamera camera;
  camera.take({0, 0, 1280, 960});
  const auto shots = Clock::now();
  for (int i = 0; i < 100; ++i) camera.take({0, 0, 1280, 960});
  fmt::print("the screen's picture, up to 1280x960: {:.2f} ms\n", ms_since(shots) / 100);
  return 0;
}

}  // namespace
}  // namespace corvane

int main(int argc, char** argv) {
  const QGuiApplication application(argc, argv);
  return corvane::run();
}
