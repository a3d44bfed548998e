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

bool AreDetailsPrinted() {
  static const bool isWanted = std::getenv("FELLMARCH_LOG");
  return isWanted;
}
}  // namespace

void LogDetail(const std::string& line) {
  if (AreDetailsPrinted()) return Log(line);
  if (Listener()) Listener()(LogKind::NOTE, line);
}
bool AreDetailsRead() { return AreDetailsPrinted() || Listener(); }
void Log(const std::string& line) { Say(LogKind::NOTE, line); }
void LogError(const std::string& line) { Say(LogKind::ERROR, line); }

std::string CaughtMessage() {
  try {
    throw;
  } catch (const std::exception& error) {
    return error.what();
  } catch (...) {
    return "unknown error";
  }
}

void LogCaught(const std::string& where) { LogError(where + ": " + CaughtMessage()); }

void SetLogListener(std::function<void(LogKind, const std::string&)> listener) { Listener() = std::move(listener); }
