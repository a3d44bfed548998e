#include "engine/play/crash_report.h"

#include <execinfo.h>
#include <unistd.h>

#include <csignal>
#include <initializer_list>

namespace {
constexpr int kMostCallers = 40;

// Only calls that are allowed while everything else may be broken.
void Report(int signal) {
  void* callers[kMostCallers];
  backtrace_symbols_fd(callers, backtrace(callers, kMostCallers), STDERR_FILENO);
  std::signal(signal, SIG_DFL);
  raise(signal);
}
}  // namespace

void ReportCrashes() {
  void* warmUp[1];
  backtrace(warmUp, 1);  // the first call loads a library, which must not happen in a crash
  std::signal(SIGABRT, Report);
#if !__has_feature(address_sanitizer)  // which has a better report of its own
  for (const int signal : {SIGSEGV, SIGBUS, SIGFPE, SIGILL}) std::signal(signal, Report);
#endif
}
