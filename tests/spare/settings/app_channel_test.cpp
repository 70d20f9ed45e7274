#include "spare/settings/app_channel.h"

#include <gtest/gtest.h>

namespace corvane {
namespace {

TEST(AppChannel, OnlyKnownChannelsAreTaken) {
  EXPECT_EQ(normalize_app_channel(" Beta\n"), "beta");
  EXPECT_EQ(normalize_app_channel("stable"), "public");
  EXPECT_EQ(normalize_app_channel("", " Own "), " Own ");
}

}  // namespace
}  // namespace corvane
