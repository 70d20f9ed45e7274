#pragma once

#include <gtest/gtest.h>

#include <cstdlib>
#include <memory>
#include <string>

#include "readiness/sender_bring_up.h"
#include "tests/support/temp_folder.h"

namespace corvane {

struct DriverCase {
  std::string label;
  std::string installer;  // within the tools folder
};

// The back-ends with a driver as a player gets them; the drivers are installed for one test only.
class InstalledDriverTest : public testing::TestWithParam<DriverCase> {
 protected:
  InstalledDriverTest() {
    setenv("XDG_DATA_HOME", folder_.path().c_str(), 1);
    EXPECT_FALSE(bring_up()) << "nothing is installed yet";
    EXPECT_EQ(std::system(("'" RUNTIME_DIR "/tools/" + GetParam().installer + "' /install").c_str()), 0);
  }

  std::shared_ptr<InputSender> bring_up(const std::string& settings = "input: {}") const {
    ConfigManager cfg(folder_.write("tarnwick.yaml", settings));
    return GetParam().label == "VHF" ? init_vhf_sender(cfg).sender
                                     : init_driver_sender_with_fallback(cfg, RUNTIME_DIR).sender;
  }

 private:
  const testing_support::TempFolder folder_;
};

INSTANTIATE_TEST_SUITE_P(
    Drivers, InstalledDriverTest,
    testing::Values(DriverCase{"Interception",
                               "interception/Interception/command line installer/install-interception.exe"},
                    DriverCase{"VHF", "ombrel/install-ombrel.exe"}),
    [](const auto& driver) { return driver.param.label; });

}  // namespace corvane
