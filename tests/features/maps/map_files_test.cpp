#include "features/maps/map_files.h"

#include <gtest/gtest.h>

#include "tests/support/captured_log.h"
#include "tests/support/temp_folder.h"

namespace corvane {
namespace {

using testing_support::TempFolder;

TEST(MapFiles, WritesSizesWithOneDecimal) {
  const struct {
    std::uintmax_t bytes;
    const char* text;
  } cases[] = {
      {0, "0 B"},          {1023, "1023 B"},        {1024, "1.0 KB"},
      {1280, "1.2 KB"},    {1792, "1.8 KB"},        {1048575, "1024.0 KB"},
      {1048576, "1.0 MB"}, {123456789, "117.7 MB"}, {5368709120, "5120.0 MB"},
  };
  for (const auto& test : cases) EXPECT_EQ(format_file_size(test.bytes), test.text);
}

TEST(MapFiles, TellsAndDeletesWhatIsThere) {
  const TempFolder runtime;
  const std::filesystem::path folder = get_maps_dir(runtime.path());
  EXPECT_EQ(folder, runtime.path() / "assets" / "maps");
  EXPECT_EQ(get_maps_dir(runtime.path()), folder);

  const std::filesystem::path map = folder / "map.png";
  EXPECT_EQ(describe_map(map), "未下載");
  EXPECT_FALSE(delete_map(map));
  runtime.write("assets/maps/map.png", std::string(1536, 'x'));
  EXPECT_EQ(describe_map(map), "已下載（1.5 KB）");
  EXPECT_TRUE(delete_map(map));
  EXPECT_EQ(describe_map(map), "未下載");

  std::filesystem::create_directory(map);
  EXPECT_EQ(describe_map(map), "未下載");
  EXPECT_FALSE(delete_map(map));
  EXPECT_TRUE(std::filesystem::exists(map));
}

}  // namespace
}  // namespace corvane
