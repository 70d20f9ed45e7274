#include "base/app_identity.h"

#include <gtest/gtest.h>

namespace corvane {
namespace {

TEST(AppIdentity, TheVersionStandsAtTheEndOfATitleOnce) {
  EXPECT_EQ(build_versioned_title(" \u3000"), "Corvane v0.2.79");
  EXPECT_EQ(build_versioned_title("Corvane v0.2.79 "), "Corvane v0.2.79");
  EXPECT_EQ(build_versioned_title("Corvane v0.2.7"), "Corvane v0.2.7 v0.2.79");
}

}  // namespace
}  // namespace corvane
