#include "core/services/analytics.h"

#include "engine/base/log.h"

void Analytics::LogEventRevenue(const std::string& name, const AnalyticsValues& values) {
  Guarded("analytics", [&] { Service<Analytics>().ReportMoney(name, values); });
}
