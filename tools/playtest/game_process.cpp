#include "game_process.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstring>
#include <deque>
#include <fstream>

namespace {
constexpr int kControl = 3;             // the socket's number in the game's process
constexpr double kPatience = 2;         // seconds beyond an order's limit, after which a frame never ends
constexpr std::size_t kLastLines = 25;  // of the log, after a crash

std::string GameProgram() {  // stands beside this one
  return std::filesystem::read_symlink("/proc/self/exe").parent_path() / "fellmarch";
}

std::string LastLines(const std::filesystem::path& file) {
  std::ifstream stream(file);
  std::deque<std::string> lines;
  for (std::string line; std::getline(stream, line);) {
    lines.push_back(line);
    if (lines.size() > kLastLines) lines.pop_front();
  }
  std::string text;
  for (const std::string& line : lines) text += "\n  " + line;
  return text;
}
}  // namespace

GameProcess::GameProcess(const std::filesystem::path& saveFolder, const std::filesystem::path& logFile,
                         Listener listener)
    : listener(std::move(listener)), logFile(logFile) {
  int ends[2];
  if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends)) throw std::runtime_error("no socket for the game");
  channel.emplace(ends[0]);
  posix_spawn_file_actions_t files;
  posix_spawn_file_actions_init(&files);
  posix_spawn_file_actions_adddup2(&files, ends[1], kControl);
  posix_spawn_file_actions_addopen(&files, STDERR_FILENO, logFile.c_str(), O_WRONLY | O_CREAT | O_APPEND, 0600);
  posix_spawn_file_actions_adddup2(&files, STDERR_FILENO, STDOUT_FILENO);
  std::string program = GameProgram(), save = saveFolder, control = std::to_string(kControl);
  std::string controlName = "--control", saveName = "--save";
  char* const arguments[] = {program.data(), controlName.data(), control.data(), saveName.data(), save.data(), nullptr};
  const int failed = posix_spawn(&process, program.c_str(), &files, nullptr, arguments, environ);
  posix_spawn_file_actions_destroy(&files);
  close(ends[1]);
  if (failed) throw std::runtime_error("can't start " + program + ": " + std::strerror(failed));
}

PlayNews GameProcess::Do(const PlayOrder& order) {
  const auto patience = std::chrono::milliseconds(std::int64_t((order.limit + kPatience) * 1000));
  channel->SetTimeLimit(std::chrono::steady_clock::now() + patience);
  channel->Send(order);
  while (const auto news = channel->Receive<PlayNews>()) {
    listener(*news);
    if (news->kind == PlayNewsKind::DONE || news->kind == PlayNewsKind::FAILED) return *news;
  }
  throw GameCrashed(HowItEnded() + ". The last lines of its log:" + LastLines(logFile));
}

std::string GameProcess::HowItEnded() {
  if (!channel->IsClosed()) {
    Kill();
    return "a frame that never ends";
  }
  int status = 0;
  waitpid(std::exchange(process, 0), &status, 0);
  if (WIFSIGNALED(status)) return std::string("a crash (") + strsignal(WTERMSIG(status)) + ")";
  return "its end with status " + std::to_string(WEXITSTATUS(status));
}

void GameProcess::Close(double limit) {
  Do({.task = PlayTask::QUIT, .limit = limit});
  int status = 0;
  waitpid(std::exchange(process, 0), &status, 0);
  if (status != 0) throw GameCrashed("an error while it closed. The last lines of its log:" + LastLines(logFile));
}

void GameProcess::Kill() {
  if (process <= 0) return;
  kill(process, SIGKILL);
  waitpid(std::exchange(process, 0), nullptr, 0);
}
