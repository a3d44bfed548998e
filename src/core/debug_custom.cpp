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

bool DebugCustom::IsRead() { return isOn && AreDetailsRead(); }

void DebugCustom::Fail(const std::string& message) { throw std::logic_error(message); }
