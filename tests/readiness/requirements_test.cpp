#include "readiness/requirements.h"

#include <gmock/gmock.h>

namespace corvane {
namespace {

using testing::ElementsAre;

// A machine with everything in place, which writes down what it is asked.
struct Machine {
  std::string architecture = "x64";
  std::optional<std::string> build_target;
  std::string platform_name = "win32";
  bool library = true;
  bool service = true;
  InterceptionDeviceIds ids{1, 11};
  bool context = true;
  bool send = true;
  bool sendinput = true;
  bool vhf = false;
  bool admin = true;

  std::vector<std::string> asked;

  MachineReport detect(const InjectionSettings& wanted) {
    asked.clear();
    const auto answer = [this](std::string question, auto value) {
      asked.push_back(std::move(question));
      return value;
    };
    MachineProbes probes;
    probes.platform_name = platform_name;
    probes.build_target_arch = [&] { return build_target; };
    probes.machine_arch = [&] { return answer("machine", ArchDetail{architecture, "probe", {}}); };
    probes.driver_library = [] { return "/interception.dll"; };
    probes.file_exists = [&](const auto&) { return answer("library", library); };
    probes.interception_installed = [&] { return answer("service", service); };
    probes.interception_device_ids = [&](const auto&) { return answer("ids", ids); };
    probes.interception_context = [&](const auto&) { return answer("context", context); };
    probes.interception_send = [&](const auto&, int keyboard, int mouse) {
      return answer("send " + std::to_string(keyboard) + " " + std::to_string(mouse), send);
    };
    probes.sendinput_available = [&] { return answer("sendinput", sendinput); };
    probes.vhf_available = [&] { return answer("vhf", vhf); };
    probes.has_input_rights = [&] { return answer("admin", admin); };
    return detect_requirements(wanted, probes);
  }
};

TEST(MachineRequirements, ADriverThatWorksIsAskedStepByStep) {
  Machine machine;
  const auto found = machine.detect({"driver", {}, {}});
  EXPECT_THAT(machine.asked,
              ElementsAre("machine", "library", "service", "ids", "context", "send 1 11", "admin"));
  EXPECT_EQ(found.effective_backend, InputBackend::Interception);
  EXPECT_TRUE(found.ready);

  machine.admin = false;
  EXPECT_FALSE(machine.detect({"driver", {}, {}}).ready);
}

TEST(MachineRequirements, TheTestUsesTheConfiguredDevicesTheRecordKeepsTheScannedOnes) {
  Machine machine;
  const auto found = machine.detect({"driver", 2, {}});
  EXPECT_THAT(machine.asked, testing::Contains("send 2 11"));
  EXPECT_EQ(found.detected_keyboard_id, 1);
}

TEST(MachineRequirements, NothingIsSentWhileAnEarlierStepFails) {
  Machine machine;
  machine.library = false;
  machine.detect({"driver", {}, {}});
  EXPECT_THAT(machine.asked, ElementsAre("machine", "library", "service", "admin"));

  machine = {};
  machine.service = false;
  EXPECT_TRUE(machine.detect({"driver", {}, {}}).interception_device_ok);
  EXPECT_THAT(machine.asked, ElementsAre("machine", "library", "service", "ids", "admin"));

  machine = {};
  machine.ids.mouse.reset();
  machine.detect({"driver", {}, {}});
  EXPECT_THAT(machine.asked, ElementsAre("machine", "library", "service", "ids", "admin"));

  machine = {};
  machine.context = false;
  EXPECT_FALSE(machine.detect({"driver", {}, {}}).ready);
  EXPECT_THAT(machine.asked, ElementsAre("machine", "library", "service", "ids", "context", "admin"));
}

TEST(MachineRequirements, WithoutTheDriversProcessorAnotherWayIsTaken) {
  Machine machine;
  machine.architecture = "arm64";
  machine.vhf = true;
  auto found = machine.detect({"driver", {}, {}});
  EXPECT_THAT(machine.asked, ElementsAre("machine", "vhf", "admin"));
  EXPECT_EQ(found.effective_backend, InputBackend::Vhf);
  EXPECT_TRUE(found.ready && found.arm64_driver_fallback);

  machine.vhf = false;
  found = machine.detect({"driver", {}, {}});
  EXPECT_THAT(machine.asked, ElementsAre("machine", "vhf", "sendinput", "admin"));
  EXPECT_EQ(found.effective_backend, InputBackend::SendInput);

  machine.architecture = "unknown";
  EXPECT_FALSE(machine.detect({"driver", {}, {}}).arm64_driver_fallback);

  machine.build_target = "x64";
  found = machine.detect({"driver", {}, {}});
  EXPECT_EQ(machine.asked.front(), "library");
  EXPECT_EQ(found.arch_reason, "build_target");
  EXPECT_EQ(found.effective_backend, InputBackend::Interception);
}

TEST(MachineRequirements, AWantedWayIsTakenAsItIs) {
  Machine machine;
  EXPECT_TRUE(machine.detect({"sendinput", {}, {}}).ready);
  EXPECT_THAT(machine.asked, ElementsAre("machine", "sendinput", "admin"));
  EXPECT_FALSE(machine.detect({"vhf", {}, {}}).ready);
  EXPECT_THAT(machine.asked, ElementsAre("machine", "vhf", "admin"));
}

TEST(MachineRequirements, AnUnknownModeOrPlatformIsNeverReady) {
  Machine machine;
  auto found = machine.detect({"auto", {}, {}});
  EXPECT_THAT(machine.asked, ElementsAre("machine", "admin"));
  EXPECT_FALSE(found.ready || found.mode_ok || found.effective_backend);

  machine.platform_name = "other";
  found = machine.detect({"driver", {}, {}});
  EXPECT_THAT(machine.asked, ElementsAre("admin"));
  EXPECT_FALSE(found.ready || found.effective_backend);
  EXPECT_EQ(found.arch_reason, "non_win32");
}

}  // namespace
}  // namespace corvane
