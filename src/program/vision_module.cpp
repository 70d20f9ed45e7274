#include "screen/vision.h"
#include "screen/vision/frame_preparation.h"
#include "screen/vision/motion.h"
#include "screen/vision/tesseract_engine.h"

// What the program finds when it opens this module.
extern "C" {
extern const corvane::Vision corvane_vision;
const corvane::Vision corvane_vision{
    .shrink = corvane::shrink,
    .to_grey = corvane::to_grey,
    .enlarge = corvane::enlarge,
    .make_variants = corvane::make_variants,
    .change_probe = corvane::change_probe,
    .change_score = corvane::change_score,
    .detect_motion = corvane::detect_motion,
    .make_text_engine = corvane::make_text_engine,
};
}
