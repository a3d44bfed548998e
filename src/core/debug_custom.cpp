#include "core/debug_custom.h"

#include <stdexcept>

#include "engine/base/log.h"

void DebugCustom::Log(const std::string& line) {
  if (isOn) LogDetail(line);
}

void DebugCustom::LogWarning(const std::string& line) {
  if (isOn) LogDetail("warning: " + line);
}

void DebugCustom::LogError(const std::string& line) {
  if (isOn) ::LogError(line);
}

void DebugCustom::Assert(bool condition, const std::string& message) {
  if (!condition) throw std::logic_error(message);
}
