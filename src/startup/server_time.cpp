#include "startup/server_time.h"

#include "core/debug_custom.h"
#include "core/master_info.h"
#include "engine/base/device_clock.h"
#include "startup/net/db_service.h"

void FetchServerTime() {
  const Ref<DBService> server = DBService::Instance();
  if (!server || MasterInfo::IsFetchedData() || MasterInfo::isWaitingResponse) return;
  MasterInfo::isWaitingResponse = true;
  server->dbUtility.GetTime([asked = DeviceUptime()](const ServerAnswer& answer) {
    MasterInfo::isWaitingResponse = false;
    const std::optional<DateTime> time = answer.IsSuccess() ? ParseDateTime(answer.body) : std::nullopt;
    if (!time) return DebugCustom::LogWarning("DBUtility get time error");
    MasterInfo::SetServerTime(*time);
    const double delay = (DeviceUptime() - asked).TotalSeconds();
    DebugCustom::LogFormat("[TIME] Response={0}, Delay={1}, Now={2}", answer.body, delay,
                           ToIsoText(MasterInfo::GetCurrentDateTime()));
  });
}
