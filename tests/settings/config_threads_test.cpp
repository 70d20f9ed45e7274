#include <gtest/gtest.h>

#include <atomic>
#include <thread>
#include <vector>

#include "settings/config_file.h"
#include "settings/config_manager.h"
#include "tests/support/temp_folder.h"

namespace corvane {
namespace {

TEST(ConfigThreads, NothingIsLostWhenManySaveAtOnce) {
  constexpr int THREADS = 8;
  constexpr int KEYS = 20;
  const testing_support::TempFolder folder;
  const auto path = folder.write("t.yaml", "kept: 1\n");
  ConfigManager settings(path);
  std::atomic<bool> done = false;

  std::thread reader([&] {
    while (!done) {
      const auto seen = read_config_file(path);
      EXPECT_TRUE(seen && seen->find("kept")) << "half a file was seen";
      EXPECT_EQ(settings.get("kept"), 1);
    }
  });
  std::vector<std::thread> writers;
  for (int writer = 0; writer < THREADS; ++writer) {
    writers.emplace_back([&, writer] {
      for (int key = 0; key < KEYS; ++key) {
        const std::string name = "w" + std::to_string(writer) + ".k" + std::to_string(key);
        // Half of them through the store, half past it.
        EXPECT_TRUE(writer % 2 ? settings.store({{name, key}, {"last", writer}})
                               : write_yaml_updates(path, {{name, key}}));
      }
    });
  }
  for (auto& writer : writers) writer.join();
  done = true;
  reader.join();

  const ConfigManager read_again(path);
  for (int writer = 0; writer < THREADS; ++writer) {
    for (int key = 0; key < KEYS; ++key) {
      const std::string name = "w" + std::to_string(writer) + ".k" + std::to_string(key);
      EXPECT_EQ(read_again.get(name), key) << name;
    }
  }
  EXPECT_EQ(read_again.get("last"), settings.get("last")) << "memory and file disagree about who was last";
}

}  // namespace
}  // namespace corvane
