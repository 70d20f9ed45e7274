#include "platform/process.h"

#include <fcntl.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cerrno>
#include <condition_variable>
#include <mutex>
#include <string_view>
#include <system_error>
#include <thread>
#include <utility>

namespace corvane::platform {
namespace {

void check(int error, const std::string& what) {
  if (error != 0) throw std::system_error(error, std::generic_category(), what);
}

class FileActions {
 public:
  FileActions() { check(posix_spawn_file_actions_init(&actions_), "posix_spawn_file_actions_init"); }
  ~FileActions() { posix_spawn_file_actions_destroy(&actions_); }
  FileActions(const FileActions&) = delete;
  FileActions& operator=(const FileActions&) = delete;
  posix_spawn_file_actions_t* get() { return &actions_; }

 private:
  posix_spawn_file_actions_t actions_;
};

class Attributes {
 public:
  Attributes() { check(posix_spawnattr_init(&attributes_), "posix_spawnattr_init"); }
  ~Attributes() { posix_spawnattr_destroy(&attributes_); }
  Attributes(const Attributes&) = delete;
  Attributes& operator=(const Attributes&) = delete;
  posix_spawnattr_t* get() { return &attributes_; }

 private:
  posix_spawnattr_t attributes_;
};

// "name=value", each name once.
std::vector<std::string> our_environment_with(const Environment& variables) {
  std::vector<std::string> entries;
  for (char** entry = environ; *entry != nullptr; ++entry) {
    const std::string_view text = *entry;
    if (!variables.contains(std::string(text.substr(0, text.find('='))))) entries.emplace_back(text);
  }
  for (const auto& [name, value] : variables) entries.push_back(name + "=" + value);
  return entries;
}

std::vector<char*> null_terminated(const std::vector<std::string>& texts) {
  std::vector<char*> pointers;
  pointers.reserve(texts.size() + 1);
  for (const std::string& text : texts) pointers.push_back(const_cast<char*>(text.c_str()));
  pointers.push_back(nullptr);
  return pointers;
}

// In a session of its own, so that Ctrl+C in our terminal doesn't reach it, and with the signals of a
// fresh program, whatever the calling thread has blocked or ignored.
pid_t spawn(const std::vector<std::string>& arguments, const std::filesystem::path& working_folder,
            const Environment& variables) {
  check(arguments.empty() ? EINVAL : 0, "no program");
  FileActions actions;
  if (!working_folder.empty()) {
    check(posix_spawn_file_actions_addchdir_np(actions.get(), working_folder.c_str()),
          working_folder.string());
  }
  // A shell that waits for our output would wait for the program's, too.
  for (const int stream : {STDIN_FILENO, STDOUT_FILENO, STDERR_FILENO}) {
    check(posix_spawn_file_actions_addopen(actions.get(), stream, "/dev/null", O_RDWR, 0), "/dev/null");
  }
  check(posix_spawn_file_actions_addclosefrom_np(actions.get(), STDERR_FILENO + 1), "closefrom");
  Attributes attributes;
  sigset_t none;
  sigset_t all;
  sigemptyset(&none);
  sigfillset(&all);
  posix_spawnattr_setsigmask(attributes.get(), &none);
  posix_spawnattr_setsigdefault(attributes.get(), &all);
  posix_spawnattr_setflags(attributes.get(),
                           POSIX_SPAWN_SETSID | POSIX_SPAWN_SETSIGMASK | POSIX_SPAWN_SETSIGDEF);

  const std::vector<std::string> environment = our_environment_with(variables);
  pid_t pid = 0;
  check(posix_spawnp(&pid, arguments.front().c_str(), actions.get(), attributes.get(),
                     null_terminated(arguments).data(), null_terminated(environment).data()),
        arguments.front());
  return pid;
}

}  // namespace

struct Process::Running {
  explicit Running(pid_t id) : pid(id) {}
  const pid_t pid;
  std::mutex mutex;
  std::condition_variable_any ended;
  std::optional<int> status;  // while there is none, `pid` is surely this process
};

Process::Process(const std::vector<std::string>& arguments, const std::filesystem::path& working_folder,
                 const Environment& variables)
    : running_(std::make_shared<Running>(spawn(arguments, working_folder, variables))) {
  // Only this thread collects the process; it ends with the process and touches nothing else.
  std::thread([running = running_] {
    siginfo_t info{};
    while (waitid(P_PID, running->pid, &info, WEXITED | WNOWAIT) == -1 && errno == EINTR) {
    }
    std::lock_guard lock(running->mutex);
    int status = 0;
    waitpid(running->pid, &status, 0);
    running->status = WIFSIGNALED(status) ? 128 + WTERMSIG(status) : WEXITSTATUS(status);
    running->ended.notify_all();
  }).detach();
}

std::optional<int> Process::wait(std::chrono::milliseconds time, std::stop_token stop) const {
  std::unique_lock lock(running_->mutex);
  running_->ended.wait_until(lock, std::move(stop), std::chrono::steady_clock::now() + time,
                             [this] { return running_->status.has_value(); });
  return running_->status;
}

void Process::terminate() {
  std::lock_guard lock(running_->mutex);
  if (!running_->status) kill(-running_->pid, SIGKILL);
}

}  // namespace corvane::platform
