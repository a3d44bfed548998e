// The game's own log lines: "[Maze] Reset Month". They are written only while the configuration has logging on.
#pragma once
#include <string>

#include "engine/base/format.h"

struct DebugCustom {
  static inline bool isOn = true;  // follows GameConfig.isEnableLog

  static void Log(const std::string& line);
  static void LogWarning(const std::string& line);
  static void LogError(const std::string& line);
  static void Assert(bool condition, const std::string& message);  // throws, whether logging is on or not
};
