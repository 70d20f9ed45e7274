#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <stop_token>
#include <string>
#include <string_view>

#include "base/status.h"
#include "readiness/bootstrap.h"
#include "readiness/machine.h"
#include "readiness/notice.h"

namespace corvane {

// Whether input can reach the game now, and why not. `text` is in technical words: a feature shows it
// through `to_product_status`.
struct ReadinessStatus {
  bool ready = false;
  std::string text;
  std::optional<InputBackend> backend;
};

// What the window shows after a look at the machine.
struct ReadinessReport {
  MachineReport diagnostics;
  ReadinessStatus status;
  Status card_status;         // the readiness card's status line
  std::string detail_suffix;  // one more line below the details; may be empty
};

// Owns the one sender and knows whether it can work. Any thread may call; no lock is held while a report
// is handed out, a notice is open or an installer runs.
class InputReadiness {
 public:
  InputReadiness(ConfigManager& settings, std::filesystem::path base_path, Machine machine);
  ~InputReadiness();  // closes the sender

  // For a feature's start: true when a sender is there to use. Looks at the machine again only when not.
  bool ensure_ready();
  // The current sender, if there is one. Ask anew for each run and keep it until its end.
  std::shared_ptr<InputSender> sender() const;
  ReadinessStatus status() const;
  // After a failed send: closes the sender that failed and answers with a new one, or none. When another
  // feature has had it replaced already, that one is the answer. `reason` names who asks.
  std::shared_ptr<InputSender> recover(const InputSender& failed, std::string_view reason);

  // The first check of a start, which may install the driver.
  void start(const ShowNotice& show);
  // The readiness card's actions. Each looks at the machine again and makes a missing sender. One that
  // refuses a test stroke counts as missing; while a feature uses it, it's neither tested nor replaced.
  void diagnose();
  void repair(const ShowNotice& show, std::stop_token stop);
  void install(const ShowNotice& show, std::stop_token stop);

  // Who hears of each report, on the thread that caused it. Another thread's newer one may have come first:
  // whoever keeps the last one to come asks for `last_report`. To be set before other threads come in.
  void on_report(std::function<void(const ReadinessReport&)> listener);
  std::optional<ReadinessReport> last_report() const;

  // For the program's end: closes the sender, and no new one is made.
  void close();

 private:
  struct Adopted;
  bool usable() const;
  std::shared_ptr<InputSender> take_sender();
  void drop_dead_sender();
  // The one way to a new status, and to a sender when there is none. `verdict` holds in place of what the
  // look at the machine says. Wants `bring_up_mutex_` held, and `publish` lets go of it: reports are kept in
  // the order of the looks.
  Adopted bring_up(std::optional<BootstrapResult> verdict = {});
  void publish(std::unique_lock<std::mutex> turn, ReadinessReport report);

  ConfigManager& settings_;
  const std::filesystem::path base_path_;
  const Machine machine_;
  std::function<void(const ReadinessReport&)> listener_;

  std::mutex bring_up_mutex_;  // one look at the machine with its new sender at a time; taken before `mutex_`
  mutable std::mutex mutex_;   // guards what follows, held for a moment only
  std::shared_ptr<InputSender> sender_;
  ReadinessStatus status_;
  std::optional<ReadinessReport> last_report_;
  bool closed_ = false;
};

}  // namespace corvane
