// What the game's makers learn about how it is played and what it earns, and what they tell those who advertise it.
//   Analytics::LogEventRevenue("in_app_purchase", {{"package", product}, {"level", 12}});
#pragma once
#include <cstdint>
#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "core/services/service.h"

using AnalyticsValues = std::vector<std::pair<std::string, std::variant<std::string, std::int64_t, double>>>;

class Analytics {
public:
  // No caller ever learns that it failed.
  static void LogEventRevenue(const std::string& name, const AnalyticsValues& values = {});

  virtual ~Analytics() = default;
  virtual void CollectEvents(bool /*on*/) {}
  virtual void SetUserProperty(const std::string& /*name*/, const std::string& /*value*/) {}
  virtual void ReportMoney(const std::string& /*name*/, const AnalyticsValues& /*values*/) {}

  // for who advertises the game
  virtual void ReportEvent(const std::string& /*name*/) {}
  virtual void ReportPurchase(const std::string& /*name*/, double /*revenue*/, const std::string& /*currency*/) {}
  virtual void ReportAdRevenue(const std::string& /*network*/, double /*dollars*/) {}
};
