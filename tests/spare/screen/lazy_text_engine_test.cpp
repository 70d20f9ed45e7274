#include "spare/screen/lazy_text_engine.h"

#include <gtest/gtest.h>

#include <stdexcept>

namespace corvane {
namespace {

TEST(LazyTextEngine, StartsOnFirstUseAndTriesAgain) {
  struct Silent : TextEngine {
    std::vector<OcrLine> read(const Picture&, std::stop_token) override { return {}; }
  };
  int starts = 0;
  LazyTextEngine engine([&]() -> std::unique_ptr<TextEngine> {
    if (++starts == 1) throw std::runtime_error("missing");
    return std::make_unique<Silent>();
  });
  EXPECT_EQ(starts, 0);
  EXPECT_THROW(engine.read({}, {}), std::runtime_error);
  engine.read({}, {});
  engine.read({}, {});
  EXPECT_EQ(starts, 2);
}

}  // namespace
}  // namespace corvane
