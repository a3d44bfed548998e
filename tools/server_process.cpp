/*
 * Starts game_server as a child process, reads its first line through a pipe to learn its address,
 * and kills it in the destructor. The constructor blocks until that line is complete or the output
 * ends, so afterwards an empty address means that there is no server to ask.
 */
#include "server_process.h"

#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <fstream>

ServerProcess::ServerProcess(const std::filesystem::path& file, int port) {
  const std::string program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "game_server";
  const std::string portText = std::to_string(port);
  int ends[2];
  if (pipe(ends) != 0 || (id = fork()) < 0) throw std::runtime_error("can't start " + program);
  if (id == 0) {
    // Ends the server even when the destructor doesn't get to run.
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    dup2(ends[1], STDOUT_FILENO);
    if (port != 0) dup2(ends[1], STDERR_FILENO);  // only a chosen port can be taken
    execl(program.c_str(), program.c_str(), portText.c_str(), "127.0.0.1", file.c_str(), nullptr);
    // Reached only when execl has failed. _exit leaves out the clean-up that belongs to the
    // parent.
    _exit(1);
  }
  // With this end still open here, read would wait for ever after a child that ended without a
  // line.
  close(ends[1]);
  for (char sign = 0; read(ends[0], &sign, 1) == 1 && sign != '\n';) firstLine += sign;
  close(ends[0]);
  if (const std::size_t start = firstLine.find("http://"); start != firstLine.npos) address = firstLine.substr(start);
}

ServerProcess::~ServerProcess() {
  kill(id, SIGKILL);
  waitpid(id, nullptr, 0);
}

double ServerProcess::Milliseconds() const {
  clockid_t clock{};
  timespec used{};
  if (clock_getcpuclockid(id, &clock) != 0 || clock_gettime(clock, &used) != 0)
    throw std::runtime_error("the server has ended");
  return double(used.tv_sec) * 1e3 + double(used.tv_nsec) * 1e-6;
}

double ServerProcess::MostMegabytes() const {
  std::ifstream status("/proc/" + std::to_string(id) + "/status");
  // VmHWM is the peak in kilobytes: 20480 gives 20. A process that has ended lacks this line.
  for (std::string line; std::getline(status, line);)
    if (line.starts_with("VmHWM:")) return std::stod(line.substr(line.find(':') + 1)) / 1024;
  throw std::runtime_error("the server has ended");
}
