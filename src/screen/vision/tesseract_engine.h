#pragma once

#include "screen/vision.h"

namespace corvane {

// Reads game text with Tesseract.
CreatedTextEngine make_text_engine(const TextEngineOptions& options);

}  // namespace corvane
