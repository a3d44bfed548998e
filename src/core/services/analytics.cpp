#include "core/services/analytics.h"

#include "engine/base/log.h"

void Analytics::ReportRevenue(const std::string& name, const AnalyticsValues& values) {
  Guarded("analytics", [&] { Service<Analytics>().ReportMoney(name, values); });
}
