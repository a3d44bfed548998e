// What the game's makers learn about how it is played.
#pragma once
#include <string>

#include "startup/platform/service.h"

class Analytics {
public:
  virtual ~Analytics() = default;
  virtual void SetUserProperty(const std::string& /*name*/, const std::string& /*value*/) {}
  virtual void ReportEvent(const std::string& /*name*/) {}  // milestones, for who advertises the game
};
