#pragma once

#include <filesystem>
#include <stdexcept>

#include "input/interception_library.h"
#include "input/stroke_device.h"

namespace corvane {

// The driver is there but gives no access: it isn't loaded yet.
struct InterceptionContextError : std::runtime_error {
  using std::runtime_error::runtime_error;
};
// These devices take no strokes; others may.
struct InterceptionDeviceError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// The back-end "Interception": strokes go through the driver's library to one keyboard and one mouse.
class InterceptionDevice final : public StrokeDevice {
 public:
  // Throws when the library, an id or the driver can't be used. Without a mouse (an id of 0 or less) it
  // can't click.
  InterceptionDevice(const std::filesystem::path& dll_path, int keyboard_id, int mouse_id);
  ~InterceptionDevice() override;

  std::string_view label() const override { return "Interception"; }
  bool press_key(Key key) override;
  bool release_key(Key key) override;
  std::vector<Mouse*> mice() override;
  void warn(ChatTrouble trouble) override;
  void warn_unit_refused(char16_t unit) override;
  void close() override;

 private:
  // The desktop moves the cursor; the driver's strokes are the button's.
  class DriverMouse final : public Mouse {
   public:
    DriverMouse(InterceptionDevice& device, int id) : device_(device), id_(id) {}
    int id() const { return id_; }
    bool move_to(int x, int y, const Pause& pause) override;
    bool press_left() override;
    bool release_left() override;

   private:
    bool send_button(std::uint16_t state);
    InterceptionDevice& device_;
    const int id_;
  };

  bool send_key(Key key, std::uint16_t state);
  bool send(int device_id, const void* stroke);

  const InterceptionLibrary library_;
  const int keyboard_id_;
  DriverMouse mouse_;
  InterceptionLibrary::Context context_ = nullptr;
};

}  // namespace corvane
