/*
 * Starts the game as a child process that holds one end of a socket pair, with its output appended
 * to the log file. Do sends an order and keeps calling Hear until the answer comes. When nothing
 * more comes, HowItEnded tells a hang from a death, and the exception carries the end of the log.
 * The process id goes back to 0 once the child has been waited for, so Kill may follow any other
 * ending.
 */
#include "game_process.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstring>
#include <thread>

#include "last_words.h"

namespace {
constexpr int kControl = 3;      // the socket's number in the game's process
constexpr double kPatience = 2;  // seconds beyond an order's limit, after which a frame never ends
constexpr auto kTimeToEnd = std::chrono::seconds(5);

std::string GameProgram() {  // stands beside this one
  return std::filesystem::read_symlink("/proc/self/exe").parent_path() / "fellmarch";
}
}  // namespace

GameProcess::GameProcess(const std::filesystem::path& saveFolder, const std::filesystem::path& logFile, World world)
    : world(std::move(world)), logFile(logFile) {
  int ends[2];
  if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends)) throw std::runtime_error("no socket for the game");
  channel.emplace(ends[0]);
  posix_spawn_file_actions_t files;
  posix_spawn_file_actions_init(&files);
  // The copy made here survives the start of the program, while the pair's own descriptors close
  // there because of SOCK_CLOEXEC.
  posix_spawn_file_actions_adddup2(&files, ends[1], kControl);
  posix_spawn_file_actions_addopen(&files, STDERR_FILENO, logFile.c_str(), O_WRONLY | O_CREAT | O_APPEND, 0600);
  // Has to follow the opening of the log, since it copies what stderr is at that point.
  posix_spawn_file_actions_adddup2(&files, STDERR_FILENO, STDOUT_FILENO);
  std::string program = GameProgram(), save = saveFolder, control = std::to_string(kControl);
  std::string controlName = "--control", saveName = "--save";
  char* const arguments[] = {program.data(), controlName.data(), control.data(), saveName.data(), save.data(), nullptr};
  setenv("ASAN_SYMBOLIZER_PATH", "/usr/bin/addr2line", 0);  // reports of memory faults name functions
  const int failed = posix_spawn(&process, program.c_str(), &files, nullptr, arguments, environ);
  posix_spawn_file_actions_destroy(&files);
  // While this side kept the game's end open, the socket would not report its end when the game
  // dies.
  close(ends[1]);
  if (failed) throw std::runtime_error("can't start " + program + ": " + std::strerror(failed));
}

std::optional<PlayNews> GameProcess::Hear() {
  auto news = channel->Receive<PlayNews>();
  if (news) world.hear(*news);
  // Answered while Do still waits: the game may need the reply before it can finish the order.
  if (news && news->kind == PlayNewsKind::REQUEST) channel->Send(world.serve(FromText<PlayRequest>(news->text)));
  return news;
}

PlayNews GameProcess::Do(const PlayOrder& order) {
  // A limit of 10 gives (10 + 2) * 1000 = 12000 ms, so the game can report its own lateness first.
  const auto patience = std::chrono::milliseconds(std::int64_t((order.limit + kPatience) * 1000));
  channel->SetTimeLimit(std::chrono::steady_clock::now() + patience);
  channel->Send(order);
  while (const auto news = Hear())
    if (news->kind == PlayNewsKind::DONE || news->kind == PlayNewsKind::FAILED) return *news;
  const std::string how = HowItEnded();
  throw GameCrashed(how + ". " + LastWords(logFile, GameProgram()));
}

std::string GameProcess::HowItEnded() {
  const bool hangs = !channel->IsClosed();
  if (hangs) kill(process, SIGABRT);  // it then reports where it was
  // Also after a hang, where the status only tells of the signal sent above and is not reported.
  const int status = WaitForEnd();
  if (hangs) return "a frame that never ends";
  if (WIFSIGNALED(status)) return std::string("a crash (") + strsignal(WTERMSIG(status)) + ")";
  return "its end with status " + std::to_string(WEXITSTATUS(status));
}

int GameProcess::WaitForEnd() {
  const auto end = std::chrono::steady_clock::now() + kTimeToEnd;
  int status = 0;
  // Asks every millisecond. After five seconds it kills, and goes on asking until the child is
  // really gone.
  while (waitpid(process, &status, WNOHANG) == 0) {
    if (std::chrono::steady_clock::now() > end) kill(process, SIGKILL);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  process = 0;
  return status;
}

void GameProcess::Close(double limit) {
  Do({.task = PlayTask::QUIT, .limit = limit});
  while (Hear()) continue;  // it may still log while it closes
  // The raw status is 0 only for an exit with 0, so this catches signals as well as error codes.
  if (WaitForEnd() != 0) throw GameCrashed("an error while it closed. " + LastWords(logFile, GameProgram()));
}

void GameProcess::Kill() {
  // With 0 or less, kill would reach a whole group of processes instead of one.
  if (process <= 0) return;
  kill(process, SIGKILL);
  WaitForEnd();
}
