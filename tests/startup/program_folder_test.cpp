#include "startup/program_folder.h"

#include <gtest/gtest.h>

#include <chrono>
#include <future>
#include <optional>

#include "tests/support/temp_folder.h"

namespace corvane {
namespace {

using namespace std::chrono_literals;
using testing_support::TempFolder;

TEST(ProgramFolder, TheNextProgramWaitsForOneThatIsClosing) {
  const TempFolder folder;
  std::optional<ProgramFolder> closing(folder.path());
  ASSERT_TRUE(closing->enter());
  auto next = std::async(std::launch::async, [&] { return ProgramFolder(folder.path()).enter(); });
  EXPECT_EQ(next.wait_for(200ms), std::future_status::timeout);
  closing.reset();
  EXPECT_TRUE(next.get());
  EXPECT_EQ(folder.file_count(), 0U);
}

TEST(ProgramFolder, OthersAndWhatCanNotBeLockedAreFree) {
  const TempFolder folder;
  const TempFolder copy;
  ProgramFolder first(folder.path());
  ProgramFolder second(copy.path());
  EXPECT_TRUE(first.enter());
  EXPECT_TRUE(second.enter());
  EXPECT_TRUE(ProgramFolder(folder.path() / "missing").enter());
}

}  // namespace
}  // namespace corvane
