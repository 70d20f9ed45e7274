#include "launchers/portable_launcher.h"

#include <fmt/format.h>

#include <chrono>
#include <exception>
#include <filesystem>

#include "base/app_identity.h"
#include "base/build_target_arch.h"
#include "base/paths.h"
#include "gui/gui_application.h"
#include "gui/message_boxes.h"
#include "platform/system_calls.h"

namespace corvane {
namespace {

constexpr std::chrono::milliseconds TIME_TO_FAIL{800};

void tell(const PortableProgram& program, const std::string& message) {
  try {
    const GuiApplication application;
    show_notice({message, program.title, NoticeLevel::Error});
  } catch (const std::exception&) {  // no desktop
    fmt::print("{}: {}\n", program.title, message);
  }
}

}  // namespace

PortableProgram control_panel_program() {
  // The launcher tells the processor, so there is nothing about it to report at the start.
  return {"tarnwick_runtime", get_app_name(), {{"TARNWICK_SUPPRESS_BOOTSTRAP_DIAG", "1"}}};
}

PortableProgram uninstall_program() {
  return {"uninstall", "移除" + get_app_name(), {}};
}

int launch(const PortableProgram& program) {
  const std::filesystem::path runtime =
      std::filesystem::path(platform::executable_path()).parent_path() / "runtime";
  const std::filesystem::path file = runtime / program.file_name;
  if (!is_file(file)) {
    tell(program, fmt::format("找不到 runtime 程式：{}\n請確認已完整解壓縮整個{}資料夾。", file.string(),
                              get_app_name()));
    return 1;
  }
  try {
    platform::Environment variables = program.variables;
    if (const auto architecture = read_build_target_arch(runtime))
      variables[BUILD_TARGET_ARCH] = *architecture;
    const auto status = platform::Process({file.string()}, runtime, variables).wait(TIME_TO_FAIL);
    if (!status) return 0;
    tell(program,
         fmt::format("runtime 程式啟動後立即結束（code={}）：{}\n請直接測試 runtime 內的程式是否可啟動。",
                     *status, file.string()));
    return *status == 0 ? 1 : *status;
  } catch (const std::exception& error) {
    tell(program, fmt::format("無法啟動 runtime 程式：{}", error.what()));
    return 1;
  }
}

}  // namespace corvane
