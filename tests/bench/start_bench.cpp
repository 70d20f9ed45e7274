#include <fcntl.h>
#include <fmt/format.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <fstream>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

#include "platform/x_connection.h"
#include "tests/support/temp_folder.h"

// What a start costs and what the open window costs afterwards, beside a Qt window of the same size that
// shows one line.
namespace corvane {
namespace {

using namespace std::chrono_literals;
using Clock = std::chrono::steady_clock;

constexpr const char* PROGRAM_NAME = "tarnwick_runtime";
constexpr int STARTS = 10;
constexpr std::chrono::seconds IDLE_TIME = 10s;

struct Size {
  int width;
  int height;
};

// Sees each top-level window as it appears.
class Desktop {
 public:
  Desktop() : x_(platform::XConnection::open()) {
    if (!x_) throw std::runtime_error("no display");
    const std::uint32_t mask = XCB_EVENT_MASK_SUBSTRUCTURE_NOTIFY;
    xcb_change_window_attributes(x_->get(), x_->root(), XCB_CW_EVENT_MASK, &mask);
    xcb_flush(x_->get());
  }

  Size wait_for_new_window() {
    const auto end = Clock::now() + 30s;
    while (Clock::now() < end) {
      const platform::XReply<xcb_generic_event_t> event{xcb_poll_for_event(x_->get())};
      if (!event) {
        std::this_thread::sleep_for(200us);
        continue;
      }
      if ((event->response_type & 0x7F) != XCB_MAP_NOTIFY) continue;
      const auto window = reinterpret_cast<const xcb_map_notify_event_t&>(*event).window;
      const auto geometry = x_->reply(xcb_get_geometry_reply, xcb_get_geometry(x_->get(), window));
      if (geometry) return {geometry->width, geometry->height};
    }
    throw std::runtime_error("no window came within 30 s");
  }

 private:
  std::shared_ptr<platform::XConnection> x_;
};

// A program with its window open.
class OpenProgram {
 public:
  OpenProgram(Desktop& desktop, std::vector<std::string> command) {
    std::vector<char*> arguments;
    for (std::string& argument : command) arguments.push_back(argument.data());
    arguments.push_back(nullptr);
    posix_spawn_file_actions_t quiet;
    posix_spawn_file_actions_init(&quiet);
    posix_spawn_file_actions_addopen(&quiet, STDERR_FILENO, "/dev/null", O_WRONLY, 0);
    const auto start = Clock::now();
    const int error = posix_spawn(&process_, arguments[0], &quiet, nullptr, arguments.data(), environ);
    posix_spawn_file_actions_destroy(&quiet);
    if (error != 0) throw std::runtime_error("can't start " + command[0]);
    size_ = desktop.wait_for_new_window();
    opened_after_ = Clock::now() - start;
  }
  ~OpenProgram() {
    kill(process_, SIGTERM);
    waitpid(process_, nullptr, 0);
  }
  OpenProgram(const OpenProgram&) = delete;
  OpenProgram& operator=(const OpenProgram&) = delete;

  Size size() const { return size_; }
  double milliseconds_to_window() const { return opened_after_.count(); }
  double resident_megabytes() const { return megabytes("Rss:"); }
  // What the program alone costs the machine: without the libraries that other programs use, too.
  double private_megabytes() const { return megabytes("Private_Clean:") + megabytes("Private_Dirty:"); }
  double processor_seconds() const {
    clockid_t clock{};
    timespec time{};
    clock_getcpuclockid(process_, &clock);
    clock_gettime(clock, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
  }

 private:
  double megabytes(std::string_view field) const {
    std::ifstream file(fmt::format("/proc/{}/smaps_rollup", process_));
    for (std::string word; file >> word;) {
      double kilobytes = 0;
      if (word == field && file >> kilobytes) return kilobytes * 1024 / 1e6;
    }
    throw std::runtime_error("the system doesn't tell the memory of a process");
  }

  pid_t process_ = 0;
  Size size_{};
  std::chrono::duration<double, std::milli> opened_after_{};
};

double median(std::vector<double> values) {
  std::ranges::sort(values);
  const std::size_t middle = values.size() / 2;
  return values.size() % 2 == 1 ? values[middle] : (values[middle - 1] + values[middle]) / 2;
}

using Programs = std::vector<std::unique_ptr<OpenProgram>>;

double median_of(const Programs& programs, double (OpenProgram::*figure)() const) {
  std::vector<double> values;
  for (const auto& program : programs) values.push_back((*program.*figure)());
  return median(std::move(values));
}

void print(const char* what, double ours, double empty) {
  fmt::print("{:<26}{:>9.1f}{:>14.1f}{:>8.2f}\n", what, ours, empty, ours / empty);
}

void bench() {
  // Started where its settings and its log trouble nobody.
  const testing_support::TempFolder installed;
  std::filesystem::copy_file(PROGRAM, installed.path() / PROGRAM_NAME);
  installed.write("tarnwick.yaml", "input: {injection_mode: sendinput}\n");
  Desktop desktop;
  // The first start reads the libraries from the disk and writes the settings.
  const Size size = OpenProgram(desktop, {installed.path() / PROGRAM_NAME}).size();
  const std::vector<std::string> empty_window{EMPTY_WINDOW, std::to_string(size.width),
                                              std::to_string(size.height)};
  // A second start in one folder only shows the window of the first.
  std::vector<testing_support::TempFolder> folders(STARTS);
  Programs ours;
  Programs empty;
  for (const auto& folder : folders) {
    std::filesystem::copy(installed.path(), folder.path(), std::filesystem::copy_options::recursive);
    ours.push_back(
        std::make_unique<OpenProgram>(desktop, std::vector<std::string>{folder.path() / PROGRAM_NAME}));
    std::this_thread::sleep_for(500ms);  // the last start's painting isn't the next one's time
    empty.push_back(std::make_unique<OpenProgram>(desktop, empty_window));
    std::this_thread::sleep_for(500ms);
  }

  std::vector<double> busy;
  for (const auto& one : ours) busy.push_back(-one->processor_seconds());
  std::this_thread::sleep_for(IDLE_TIME);
  for (std::size_t i = 0; i < ours.size(); ++i) busy[i] += ours[i]->processor_seconds();

  fmt::print("{:<26}{:>9}{:>14}{:>8}\n", "", "Corvane", "one line", "ratio");
  print("start to window, ms", median_of(ours, &OpenProgram::milliseconds_to_window),
        median_of(empty, &OpenProgram::milliseconds_to_window));
  print("resident memory, MB", median_of(ours, &OpenProgram::resident_megabytes),
        median_of(empty, &OpenProgram::resident_megabytes));
  print("private memory, MB", median_of(ours, &OpenProgram::private_megabytes),
        median_of(empty, &OpenProgram::private_megabytes));
  fmt::print("{:<26}{:>9.2f}\n", "idle, % of a core",
             100 * median(busy) / std::chrono::seconds(IDLE_TIME).count());
}

}  // namespace
}  // namespace corvane

int main() {
  try {
    corvane::bench();
    return 0;
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
  }
}
