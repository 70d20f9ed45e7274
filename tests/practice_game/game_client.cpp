#include "tests/practice_game/game_client.h"

#include <fcntl.h>
#include <poll.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <nlohmann/json.hpp>
#include <stdexcept>

namespace corvane {
namespace {

GameEvent parse(const std::string& line) {
  const auto json = nlohmann::json::parse(line);
  GameEvent event;
  event.event = json.at("event");
  event.time = json.at("time");
  event.press = json.value("press", json.value("active", false));
  event.repeat = json.value("repeat", false);
  event.scan = json.value("scan", 0);
  event.text = json.value("text", "");
  event.x = json.value("x", 0);
  event.y = json.value("y", 0);
  event.window = json.value("window", std::int64_t{0});
  return event;
}

}  // namespace

GameClient::GameClient(const GameOptions& options) {
  int ends[2];
  if (pipe2(ends, O_CLOEXEC) != 0) throw std::runtime_error("no pipe for the practice game");
  output_ = ends[0];

  std::vector<std::string> arguments = {
      PRACTICE_GAME, "--title=" + options.title,
      "--size=" + std::to_string(options.width) + "x" + std::to_string(options.height),
      "--place=" + std::to_string(options.x) + "," + std::to_string(options.y)};
  if (!options.hud.empty()) arguments.push_back("--hud=" + options.hud);
  std::vector<char*> argv;
  for (std::string& argument : arguments) argv.push_back(argument.data());
  argv.push_back(nullptr);

  posix_spawn_file_actions_t actions;
  posix_spawn_file_actions_init(&actions);
  posix_spawn_file_actions_adddup2(&actions, ends[1], STDOUT_FILENO);
  const int error = posix_spawn(&process_, PRACTICE_GAME, &actions, nullptr, argv.data(), environ);
  posix_spawn_file_actions_destroy(&actions);
  ::close(ends[1]);
  if (error != 0) throw std::runtime_error("the practice game doesn't start");

  const auto up = [](const std::vector<GameEvent>& events) {
    const auto has = [&](const char* kind) {
      return std::any_of(events.begin(), events.end(), [&](const GameEvent& e) { return e.event == kind; });
    };
    return has("ready") && has("focus");
  };
  if (!wait_until(up, std::chrono::seconds(30)))
    throw std::runtime_error("the practice game shows no window");
  window_ = static_cast<std::uintptr_t>(events("ready").front().window);
  forget();
}

GameClient::~GameClient() {
  kill(process_, SIGKILL);
  waitpid(process_, nullptr, 0);
  ::close(output_);
}

void GameClient::freeze() {
  kill(process_, SIGSTOP);
}
void GameClient::thaw() {
  kill(process_, SIGCONT);
}

void GameClient::read_more(std::chrono::milliseconds time) {
  pollfd ready{output_, POLLIN, 0};
  if (poll(&ready, 1, static_cast<int>(time.count())) <= 0) return;
  char buffer[65536];
  const ssize_t count = read(output_, buffer, sizeof buffer);
  if (count <= 0) throw std::runtime_error("the practice game has ended");
  unfinished_line_.append(buffer, static_cast<std::size_t>(count));
  std::size_t start = 0;
  for (std::size_t end; (end = unfinished_line_.find('\n', start)) != std::string::npos; start = end + 1) {
    events_.push_back(parse(unfinished_line_.substr(start, end - start)));
  }
  unfinished_line_.erase(0, start);
}

void GameClient::catch_up() {
  for (std::size_t before = events_.size() + 1; before != events_.size();) {
    before = events_.size();
    read_more(std::chrono::milliseconds(0));
  }
}

std::vector<GameEvent> GameClient::events() {
  catch_up();
  return events_;
}

std::vector<GameEvent> GameClient::events(const std::string& kind) {
  std::vector<GameEvent> chosen = events();
  std::erase_if(chosen, [&](const GameEvent& event) { return event.event != kind; });
  return chosen;
}

std::string GameClient::typed() {
  std::string text;
  for (const GameEvent& event : events("char")) text += event.text;
  return text;
}

std::vector<std::string> GameClient::steps() {
  std::vector<std::string> steps;
  for (const GameEvent& event : events()) {
    if (event.event == "chat") steps.push_back("say " + event.text);
    if (!event.press) continue;
    if (event.event == "click") {
      steps.push_back("click " + std::to_string(event.x) + "," + std::to_string(event.y));
    }
    if (event.event == "key" && event.scan == 64) steps.push_back("F6");
    if (event.event == "key" && event.scan == 1) steps.push_back("Esc");
  }
  return steps;
}

void GameClient::forget() {
  catch_up();
  events_.clear();
}

bool GameClient::wait_until(const std::function<bool(const std::vector<GameEvent>&)>& condition,
                            std::chrono::milliseconds time) {
  const auto end = std::chrono::steady_clock::now() + time;
  for (catch_up(); !condition(events_); catch_up()) {
    if (std::chrono::steady_clock::now() >= end) return false;
    read_more(std::chrono::milliseconds(20));
  }
  return true;
}

bool GameClient::wait_for_count(const std::string& kind, std::size_t count, std::chrono::milliseconds time) {
  const auto enough = [&](const std::vector<GameEvent>& events) {
    return std::count_if(events.begin(), events.end(), [&](const GameEvent& e) { return e.event == kind; }) >=
           static_cast<std::ptrdiff_t>(count);
  };
  return wait_until(enough, time);
}

}  // namespace corvane
