#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "screen/picture.h"
#include "screen/text_engine.h"

// What needs the libraries for pictures and text. Linked in, they would cost every start of the program
// time and memory, though few players read texts: so they lie in a module beside it, opened on first use.
namespace corvane {

struct VariantOptions {
  int max_variants = 2;
  double upscale_factor = 1.25;
  bool adaptive_threshold = true;
};

struct MotionOptions {
  int diff_threshold = 25;  // how much brighter or darker a pixel has to get
  double min_area = 120;
  double max_area = 25000;
};

struct Motion {
  Picture grey;                  // the previous picture of the next call
  std::vector<PixelRect> moved;  // the largest first
};

struct TextEngineOptions {
  std::string language = "chi_tra";                            // as its data file is called
  std::vector<std::pair<std::string, std::string>> variables;  // the library's own
  bool verbose = false;  // whether the library may write to standard error; holds for the whole process
};

struct CreatedTextEngine {
  std::unique_ptr<TextEngine> engine;
  std::vector<std::string> unknown_variables;
};

// Its functions keep no state, may be called from every thread and never write into what they are given.
// Where nothing has to change, the result is the given picture itself.
struct Vision {
  // Frames for the engine: smaller when the longer side is above `max_side` (at least 320), grey, and larger
  // up to `max_side`.
  Picture (*shrink)(const Picture& frame, int max_side);
  Picture (*to_grey)(const Picture& frame);
  Picture (*enlarge)(const Picture& frame, double factor, int max_side);
  // The enlarged frame and, when more than one is wanted, a black and white form of it.
  std::vector<Picture> (*make_variants)(const Picture& frame, const VariantOptions& options);

  // Whether a region changed: a small grey copy of it, and how far two of them differ at most (0 to 255,
  // infinite when they can't be compared).
  Picture (*change_probe)(const Picture& frame);
  double (*change_score)(const Picture& current, const Picture& previous);
  // An empty `previous`, or one of another size, tells of no motion.
  Motion (*detect_motion)(const Picture& previous, const Picture& frame, const MotionOptions& options);

  // Throws std::exception when the language's data is missing.
  CreatedTextEngine (*make_text_engine)(const TextEngineOptions& options);
};

// Opens the module, once for the life of the process. Throws std::runtime_error when that fails; the next
// call tries again.
const Vision& open_vision(const std::filesystem::path& module);

// What the module calls its table.
inline constexpr const char* VISION_SYMBOL = "corvane_vision";

}  // namespace corvane
