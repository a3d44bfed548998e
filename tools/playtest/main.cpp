// playtest FILE...: plays scripts with the real game, several side by side, each with a store and a process of its own.
// `./playtest` builds what this needs first.
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <thread>
#include <vector>

#include "commands.h"
#include "playthrough.h"

namespace {
struct Run {
  const char* file;
  std::FILE* output = nullptr;  // shown when it is its turn
  pid_t process = 0;
  int status = -1;
};

void Begin(Run& run) {
  run.output = std::tmpfile();
  std::fflush(stdout);
  run.process = _Fork();  // fork() also copies what the memory checks know of
  if (run.process != 0) return;
  dup2(fileno(run.output), STDOUT_FILENO);
  const bool passed = Playthrough().Play(run.file);
  std::fflush(stdout);
  _exit(passed ? 0 : 1);
}

void Show(Run& run) {
  std::rewind(run.output);
  char part[4096];
  while (const std::size_t count = std::fread(part, 1, sizeof part, run.output)) std::fwrite(part, 1, count, stdout);
  std::fclose(run.output);
  std::fflush(stdout);
}

void WaitForOne(std::vector<Run>& runs) {
  int status = 0;
  const pid_t ended = wait(&status);
  for (Run& run : runs)
    if (run.process == ended) run.status = status;
}
}  // namespace

int main(int count, char** arguments) {
  if (count == 1 || std::string_view(arguments[1]) == "--help") {
    PrintHelp();
    return 0;
  }
  std::vector<Run> runs;
  for (int i = 1; i < count; ++i) runs.push_back({arguments[i]});
  if (runs.size() == 1) return Playthrough().Play(runs[0].file) ? 0 : 1;

  const std::size_t most = std::max(1u, std::thread::hardware_concurrency());
  std::size_t begun = 0;
  for (std::size_t shown = 0; shown < runs.size();) {
    const auto playing =
        std::count_if(runs.begin(), runs.begin() + std::int64_t(begun), [](auto& run) { return run.status < 0; });
    if (begun < runs.size() && std::size_t(playing) < most) {
      Begin(runs[begun++]);
      continue;
    }
    WaitForOne(runs);
    while (shown < begun && runs[shown].status >= 0) Show(runs[shown++]);
  }
  const auto failed = std::count_if(runs.begin(), runs.end(), [](auto& run) { return run.status != 0; });
  if (failed) std::printf("%d of %zu failed\n", int(failed), runs.size());
  return failed ? 1 : 0;
}
