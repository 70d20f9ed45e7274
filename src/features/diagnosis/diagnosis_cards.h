#pragma once

#include <chrono>
#include <functional>
#include <string>

#include "input/input_backend.h"

namespace corvane {

struct RuntimeActions {
  std::function<void()> diagnose;
  std::function<void()> install_interception;
  std::function<void()> repair;
};

// "環境診斷與修復": whether input can reach the game, and why not.
class RuntimeCard {
 public:
  virtual ~RuntimeCard() = default;
  virtual void update_runtime_diagnostic_status(std::string text) = 0;
  virtual void update_runtime_diagnostic_details(std::string text) = 0;  // several lines
  virtual void update_backend_type(InputBackend backend) = 0;
  // True while a repair or an installation runs.
  virtual void set_runtime_repair_running(bool running) = 0;
};

struct KeyTestActions {
  // The key is a name from "f1" to "f12".
  std::function<void(std::string key, std::chrono::milliseconds hold)> diagnose_key_methods;
};

// "按鍵送出方式診斷": which way of sending keys the game accepts.
class KeyTestCard {
 public:
  virtual ~KeyTestCard() = default;
  virtual void update_key_diag_status(std::string text) = 0;
  virtual void update_key_diag_details(std::string text) = 0;  // several lines
  virtual void set_key_diag_running(bool running) = 0;
};

}  // namespace corvane
