// What the game says about itself. Errors are faults: the game goes on, a test fails.
#pragma once
#include <functional>
#include <string>

enum class LogKind { NOTE, ERROR };

void LogDetail(const std::string& line);  // for developers: printed only while $FELLMARCH_LOG is set
bool AreDetailsRead();                    // if not, a costly one need not even be written
void Log(const std::string& line);
void LogError(const std::string& line);
void LogCaught(const std::string& where);  // inside a catch block: says what was thrown
std::string CaughtMessage();               // the same, to be told in other words

// Every line goes to the listener as well; a tool or a test reads along there.
void SetLogListener(std::function<void(LogKind, const std::string&)> listener);

// Runs a step that may throw: the error is logged and the game goes on.
template <class Step>
bool Guarded(const char* where, Step&& step) {
  try {
    step();
    return true;
  } catch (...) {
    LogCaught(where);
    return false;
  }
}
