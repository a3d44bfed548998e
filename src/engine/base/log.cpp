#include "engine/base/log.h"

#include <cstdio>
#include <cstdlib>
#include <exception>

namespace {
std::function<void(LogKind, const std::string&)>& Listener() {
  static auto& listener = *new std::function<void(LogKind, const std::string&)>;
  return listener;
}

void Say(LogKind kind, const std::string& line) {
  std::fprintf(stderr, "%s%s\n", kind == LogKind::ERROR ? "error: " : "", line.c_str());
  if (Listener()) Listener()(kind, line);
}
}  // namespace

void LogDetail(const std::string& line) {
  static const bool isPrinted = std::getenv("FELLMARCH_LOG");
  if (isPrinted) return Log(line);
  if (Listener()) Listener()(LogKind::NOTE, line);
}
void Log(const std::string& line) { Say(LogKind::NOTE, line); }
void LogError(const std::string& line) { Say(LogKind::ERROR, line); }

void LogCaught(const std::string& where) {
  try {
    throw;
  } catch (const std::exception& error) {
    LogError(where + ": " + error.what());
  } catch (...) {
    LogError(where + ": unknown error");
  }
}

void SetLogListener(std::function<void(LogKind, const std::string&)> listener) { Listener() = std::move(listener); }
