#include "readiness/sender_bring_up.h"

#include <fmt/format.h>

#include <tuple>
#include <utility>

#include "base/paths.h"
#include "base/text_utils.h"
#include "input/interception_device.h"
#include "input/sendinput_device.h"
#include "input/stroke_sender.h"
#include "input/vhf_device.h"
#include "log/logger.h"
#include "platform/device_calls.h"
#include "platform/hid_reports.h"
#include "readiness/interception_probing.h"
#include "settings/lenient_values.h"

namespace corvane {
namespace {

constexpr const char* KEYBOARD_ID_KEY = "input.driver_keyboard_id";
constexpr const char* MOUSE_ID_KEY = "input.driver_mouse_id";

int device_id(const char* name, const ConfigValue& value) {
  if (const auto id = read_int(value)) return *id;
  throw InterceptionDeviceError(fmt::format("無效 {}: {}", name, read_text(value)));
}

std::shared_ptr<InputSender> make_interception_sender(const std::filesystem::path& dll_path, int keyboard_id,
                                                      int mouse_id) {
  auto device = std::make_unique<InterceptionDevice>(dll_path, keyboard_id, mouse_id);
  if (!is_interception_device_operational(*device)) {
    throw InterceptionDeviceError("Interception sender not operational");
  }
  return std::make_shared<StrokeSender>(std::move(device));
}

std::string failure_status(const std::exception& error) {
  if (dynamic_cast<const InterceptionContextError*>(&error)) {
    return "環境未就緒：Interception 初始化失敗（請確認驅動安裝後已重新開機）";
  }
  if (dynamic_cast<const InterceptionDeviceError*>(&error)) {
    return "環境未就緒：Interception 送出測試失敗（請重新偵測裝置ID）";
  }
  return "環境未就緒：Interception 初始化失敗";
}

}  // namespace

BringUpResult init_sendinput_sender() {
  try {
    auto sender = std::make_shared<StrokeSender>(std::make_unique<SendInputDevice>());
    logging::root.info("SendInput 後端已啟用");
    return {std::move(sender), ""};
  } catch (const std::exception&) {
    logging::root.exception("SendInput 初始化失敗");
    return {nullptr, "環境未就緒：SendInput 初始化失敗"};
  }
}

BringUpResult init_vhf_sender(const ConfigManager& cfg) {
  try {
    const auto flag = [&](const char* key, bool fallback) {
      return read_flag(cfg.get(key, fallback)).value_or(fallback);
    };
    const VhfMouseOptions options{
        .enabled = flag("input.vhf_mouse.enabled", true),
        .driver_relative =
            to_lower(trim(read_text(cfg.get("input.vhf_mouse.move_mode", "absolute")))) == "driver_relative",
        .fallback_to_user_mode_mouse = flag("input.vhf_mouse.fallback_to_user_mode_mouse", false),
    };
    auto sender = std::make_shared<StrokeSender>(open_vhf_device(options));
    logging::root.info("VHF 虛擬鍵盤後端已啟用");
    return {std::move(sender), ""};
  } catch (const std::exception&) {
    logging::root.exception("VHF 虛擬鍵盤初始化失敗");
    return {nullptr, "環境未就緒：VHF 虛擬鍵盤初始化失敗"};
  }
}

BringUpResult init_driver_sender_with_fallback(ConfigManager& cfg, const std::filesystem::path& base_path) {
  const auto dll_path = pick_interception_dll_path(cfg, base_path);
  const ConfigValue keyboard_id = cfg.get(KEYBOARD_ID_KEY, 1);
  const ConfigValue mouse_id = cfg.get(MOUSE_ID_KEY, 11);

  BringUpResult failure;  // words the first error, whatever comes after it
  try {
    auto sender = make_interception_sender(dll_path, device_id("keyboard_id", keyboard_id),
                                           device_id("mouse_id", mouse_id));
    logging::root.info("Interception 直送已啟用 dll={} keyboard_id={} mouse_id={}", dll_path.string(),
                       read_text(keyboard_id), read_text(mouse_id));
    return {std::move(sender), ""};
  } catch (const std::exception& error) {
    failure.error = failure_status(error);
    logging::root.exception("Interception 初始化失敗，嘗試自動偵測裝置 ID keyboard_id={} mouse_id={}",
                            read_text(keyboard_id), read_text(mouse_id));
  }

  auto detected = probe_interception_sendable_device_ids(dll_path);
  if (!detected.keyboard || !detected.mouse) detected = probe_interception_device_ids(dll_path);
  if (!detected.keyboard || !detected.mouse) return failure;
  if (read_whole(keyboard_id) == *detected.keyboard && read_whole(mouse_id) == *detected.mouse)
    return failure;

  try {
    auto sender = make_interception_sender(dll_path, *detected.keyboard, *detected.mouse);
    // When the file can't be written, the ids still hold for this run.
    std::ignore = cfg.store({{KEYBOARD_ID_KEY, *detected.keyboard}, {MOUSE_ID_KEY, *detected.mouse}});
    logging::root.info("Interception 自動偵測 ID 成功 keyboard_id={} mouse_id={}", *detected.keyboard,
                       *detected.mouse);
    return {std::move(sender), ""};
  } catch (const std::exception&) {
    logging::root.exception("Interception 自動偵測 ID 後初始化仍失敗 keyboard_id={} mouse_id={}",
                            *detected.keyboard, *detected.mouse);
    return failure;
  }
}

std::filesystem::path pick_interception_dll_path(const ConfigManager& cfg,
                                                 const std::filesystem::path& base_path) {
  const auto configured = resolve_path(base_path, read_text(cfg.get("input.driver_dll_path", "")));
  for (const auto& candidate : {configured, base_path / "tools/Lib/x64/interception.dll",
                                base_path / "tools/interception/Interception/library/x64/interception.dll"}) {
    if (is_file(candidate)) return candidate;
  }
  return configured;
}

bool is_vhf_device_available() {
  return platform::find_device_path(platform::GUID_DEVINTERFACE_OMBREL).has_value();
}

}  // namespace corvane
