// The game's own log lines: "[Maze] Reset Month". They are written only while the configuration has logging on; a line
// with places for values is put together only then.
//   DebugCustom::LogFormat("[Maze] Energy {0} = {1}", unit.name, energy);
#pragma once
#include <string>

#include "engine/base/format.h"

struct DebugCustom {
  static inline bool isOn = true;  // follows GameConfig.isEnableLog

  static void Log(const std::string& line);
  static void LogWarning(const std::string& line);
  static void LogError(const std::string& line);
  template <class... Values>
  static void LogFormat(std::string_view format, const Values&... values) {
    if (IsRead()) Log(Format(format, values...));
  }
  template <class... Values>
    requires(sizeof...(Values) > 0)
  static void LogWarning(std::string_view format, const Values&... values) {
    if (IsRead()) LogWarning(Format(format, values...));
  }

  template <class... Values>  // throws, whether logging is on or not
  static void Assert(bool condition, std::string_view format, const Values&... values) {
    if (!condition) Fail(Format(format, values...));
  }

private:
  static bool IsRead();
  [[noreturn]] static void Fail(const std::string& message);
};
