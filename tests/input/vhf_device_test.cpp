#include "input/vhf_device.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <functional>

#include "tests/support/captured_log.h"

namespace corvane {
namespace {

using testing::ElementsAre;
using Report = std::vector<int>;

struct Reports {
  std::vector<Report> sent;
  std::function<bool(const Report&)> accepts = [](const Report&) { return true; };
};

class RecordingDevice final : public platform::Device {
 public:
  explicit RecordingDevice(Reports& reports) : reports_(reports) {}
  bool send_report(std::uint32_t, std::span<const std::uint8_t> input) override {
    reports_.sent.emplace_back(input.begin(), input.end());
    return reports_.accepts(reports_.sent.back());
  }

 private:
  Reports& reports_;
};

class VhfDeviceTest : public testing::Test {
 protected:
  VhfDevice open(VhfMouseOptions options = {.enabled = false}) {
    return {std::make_unique<RecordingDevice>(reports_), options};
  }
  Reports reports_;
};

constexpr Key A{30};
constexpr Key CTRL{29};
constexpr Key SHIFT{42};

TEST_F(VhfDeviceTest, ReportsKeysTogetherWithHeldModifiers) {
  auto device = open();
  device.press_key(SHIFT);
  device.press_key(A);
  device.release_key(A);
  device.press_key(CTRL);
  device.release_key(CTRL);
  device.release_key(SHIFT);
  device.press_key({72});
  EXPECT_THAT(reports_.sent, ElementsAre(Report{2, 0, 1}, Report{2, 4, 1}, Report{2, 0, 1}, Report{3, 0, 1},
                                         Report{2, 0, 1}, Report{0, 0, 0}, Report{0, 82, 1}));
}

TEST_F(VhfDeviceTest, ARefusedModifierIsNotHeld) {
  auto device = open();
  reports_.accepts = [](const Report& report) { return report[0] != 2; };
  EXPECT_FALSE(device.press_key(SHIFT));
  EXPECT_TRUE(device.press_key(A));
  EXPECT_EQ(reports_.sent.back(), (Report{0, 4, 1}));
}

TEST_F(VhfDeviceTest, AKeyWithoutUsageIsRefused) {
  auto device = open();
  const testing_support::CapturedLog log;
  EXPECT_FALSE(device.press_key({0x45}));
  EXPECT_TRUE(reports_.sent.empty());
  EXPECT_THAT(log.messages(), ElementsAre("VHF: 未知掃描碼 0x45，無法對應 HID keycode"));
}

TEST_F(VhfDeviceTest, AClosedDeviceTakesNothing) {
  auto device = open();
  device.close();
  EXPECT_FALSE(device.press_key(A));
  EXPECT_TRUE(reports_.sent.empty());
}

TEST_F(VhfDeviceTest, OffersTheMiceThatTheSettingsAndTheDriverAllow) {
  struct Case {
    VhfMouseOptions options;
    bool driver_has_mouse;
    std::size_t mice;
  };
  const Case cases[] = {
      {{.enabled = true}, true, 1},
      {{.enabled = true}, false, 0},
      {{.enabled = true, .fallback_to_user_mode_mouse = true}, true, 2},
      {{.enabled = true, .fallback_to_user_mode_mouse = true}, false, 1},
      {{.enabled = false, .fallback_to_user_mode_mouse = true}, true, 1},
      {{.enabled = false}, true, 0},
  };
  for (const auto& [options, driver_has_mouse, mice] : cases) {
    reports_.accepts = [&](const Report&) { return driver_has_mouse; };
    EXPECT_EQ(open(options).mice().size(), mice);
  }
}

}  // namespace
}  // namespace corvane
