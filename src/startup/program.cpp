#include "startup/program.h"

#include <cstdlib>
#include <stdexcept>

#include "base/app_identity.h"
#include "base/build_target_arch.h"
#include "base/paths.h"
#include "features/maps/map_files.h"
#include "game/game_window.h"
#include "gui/gui_application.h"
#include "gui/panel/control_panel.h"
#include "log/logger.h"
#include "platform/system_calls.h"
#include "platform/window_calls.h"
#include "readiness/arch_detection.h"
#include "readiness/input_readiness.h"
#include "readiness/machine.h"
#include "startup/about_texts.h"
#include "startup/environment_checks.h"
#include "startup/exit_hook.h"
#include "startup/features.h"
#include "startup/logging_setup.h"
#include "startup/program_folder.h"
#include "startup/runtime_config.h"
#include "startup/termination_signals.h"

namespace corvane {
namespace {

std::filesystem::path find_settings_file(const std::filesystem::path& base_path,
                                         const std::filesystem::path& runtime_dir) {
  std::filesystem::path file = ensure_runtime_config(base_path, runtime_dir);
  if (is_file(file)) return file;
  throw std::runtime_error("找不到記憶地點設定檔: " + file.string() + "（請確認 " + REMEMBER_CONFIG_FILENAME +
                           " 已隨程式部署）");
}

ConfigManager read_settings(const std::filesystem::path& file) {
  try {
    return ConfigManager(file);
  } catch (const std::exception& error) {
    throw std::runtime_error("設定檔 " + file.filename().string() + " 內容有誤，請改正後重新啟動。\n" +
                             error.what());
  }
}

std::string quoted_list(const std::vector<std::string>& texts) {
  std::string list;
  for (const std::string& text : texts) list += (list.empty() ? "'" : ", '") + text + "'";
  return "[" + list + "]";
}

void log_start(const std::vector<std::string>& arguments) {
  const std::filesystem::path executable = platform::executable_path();
  logging::root.info("啟動版本: v{}", APP_VERSION);
  logging::root.info("啟動入口: file={} argv={}", executable.string(), quoted_list(arguments));
  logging::root.info("執行環境: {}", runtime_environment_brief(executable));
  if (const auto mismatch =
          detect_runtime_env_mismatch(executable, platform::environment_variable("VIRTUAL_ENV"))) {
    logging::root.warning("{}", *mismatch);
  }
}

void log_architecture(const std::filesystem::path& base_path, const std::filesystem::path& runtime_dir) {
  if (const auto target = resolve_build_target_arch(base_path, runtime_dir)) {
    logging::root.info("打包 EXE 目標架構: {}（跳過架構探針）", *target);
  } else {
    // This desktop has no IsWow64Process2.
    const std::string machine = machine_architecture();
    logging::root.info(
        "啟動架構診斷: final={}, IsWow64Process2→None, GetNativeSystemInfo→{}, PROCESSOR_ARCHITEW6432='{}', "
        "PROCESSOR_ARCHITECTURE='{}', machine='{}'",
        machine, native_architecture().value_or("None"),
        platform::environment_variable("PROCESSOR_ARCHITEW6432"),
        platform::environment_variable("PROCESSOR_ARCHITECTURE"), platform::machine_name());
  }
}

PanelOptions panel_options(const ConfigManager& settings, const std::filesystem::path& maps_dir) {
  PanelOptions options;
  options.window_title = build_versioned_title(get_window_title());
  options.about = read_about_texts(settings);
  options.maps = {.maps = read_game_maps(settings), .folder = maps_dir};
  return options;
}

void open_beside_game(ControlPanel& panel, const ConfigManager& settings) {
  const auto game = GameWindow(read_game_window_search(settings)).find();
  if (!game) return;
  if (const auto area = platform::GetWindowRect(game->handle)) {
    panel.position_above_game({area->left, area->top, area->right - area->left, area->bottom - area->top});
  }
}

}  // namespace

int run_program(const std::vector<std::string>& arguments) {
  const std::filesystem::path base_path = get_base_path();
  const std::filesystem::path runtime_dir = get_runtime_dir();
  ProgramFolder folder(runtime_dir);
  if (!folder.enter()) return 0;
  ConfigManager settings = read_settings(find_settings_file(base_path, runtime_dir));
  const auto log_file = setup_logging(runtime_dir, settings.get_section("logging"));
  log_start(arguments);
  check_environment();
  log_architecture(base_path, runtime_dir);

  GuiApplication application;
  InputReadiness readiness(settings, base_path, this_machine(settings, base_path));
  readiness.start(show_notice);
  // Keys that a sender holds would stay down on the desktop.
  const ExitHook let_go_of_keys([&readiness] { readiness.close(); });

  logging::root.info("BotGUI module loaded: tarnwick.src.gui");
  ControlPanel panel(panel_options(settings, get_maps_dir(runtime_dir)));
  logging::root.info("UI mode requested=tk effective=tk reason=script-force-tk");
  if (log_file) logging::root.info("Log 檔案位置: {}", log_file->string());

  Features features(settings, readiness, panel);
  open_beside_game(panel, settings);
  TerminationSignals termination([&panel] { panel.request_close(); });

  std::exception_ptr failure;
  try {
    panel.run();
  } catch (...) {
    logging::root.exception("視窗主迴圈發生錯誤");
    failure = std::current_exception();
  }
  const bool all_ended = features.shut_down();
  if (!all_ended) {
    // A thread that hangs still uses what would be taken apart now; the keys are up, the log is written.
    std::_Exit(failure ? 1 : 0);
  }
  if (failure) std::rethrow_exception(failure);
  return 0;
}

}  // namespace corvane
