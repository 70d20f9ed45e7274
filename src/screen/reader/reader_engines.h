#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <stop_token>

#include "screen/reader/reader_clock.h"
#include "screen/reader/reader_settings.h"
#include "screen/reader/region_reader.h"
#include "screen/text_engine.h"
#include "screen/text_engine_settings.h"

namespace corvane {

using OpenEngine = std::function<OpenedTextEngine(const RecognitionOverrides&)>;

// The engines beside the first one. Each that can't be made is logged, and the reader does without it.
struct FurtherEngines {
  std::unique_ptr<TextEngine> secondary;
  std::optional<TextEngines> battle;  // none: the regions are read one after the other
};
FurtherEngines make_further_engines(const ReaderSettings& settings, const OpenEngine& open,
                                    const std::stop_token& stop);

// An engine's first readings are slow. They are made on black pictures, before the first real one.
void warm_up(RegionReader& reader, const ReaderSettings& settings, const ReaderClock& clock,
             const std::stop_token& stop);

}  // namespace corvane
