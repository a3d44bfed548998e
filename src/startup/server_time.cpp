#include "startup/server_time.h"

#include "core/debug_custom.h"
#include "core/game_config.h"
#include "engine/base/device_clock.h"
#include "engine/base/json_text.h"
#include "startup/net/db_service.h"

namespace {
ServerTime::Callback pending;

void Tell(const std::optional<MasterInfoResponse>& clock) {
  if (const auto callback = std::exchange(pending, nullptr)) callback(clock);
}

void End(bool hasTime) {
  MasterInfo::isWaitingResponse = false;
  Tell(hasTime ? MasterInfo::Response() : std::nullopt);
}
}  // namespace

void ServerTime::GetData(bool forceRenew, Callback callback) {
  pending = std::move(callback);
  if (MasterInfo::IsFetchedData() && !forceRenew) return Tell(MasterInfo::Response());
  const Ref<DBService> server = DBService::Instance();
  if (!server || std::exchange(MasterInfo::isWaitingResponse, true)) return;
  server->dbUtility.GetTime([asked = DeviceUptime()](const ServerAnswer& answer) {
    const std::optional<DateTime> time = answer.IsSuccess() ? ParseDateTime(answer.body) : std::nullopt;
    if (time) {
      MasterInfo::SetServerTime(*time);
      const double delay = (DeviceUptime() - asked).TotalSeconds();
      DebugCustom::LogFormat("[TIME] Response={0}, Delay={1}, Now={2}", answer.body, delay,
                             ToIsoText(MasterInfo::GetCurrentDateTime()));
    } else {
      DebugCustom::LogWarning("DBUtility get time error");
    }
    End(time.has_value());
  });
}

void ServerTime::RoutineGetData(const std::string& webServiceUrl, Callback callback) {
  constexpr float kPatience = 7;  // seconds
  pending = std::move(callback);
  MasterInfo::isWaitingResponse = true;
  DebugCustom::Log("MasterInfo start get data: " + webServiceUrl);
  const int version = GameConfig::Instance()->version;
  SendHttp({.address = Format("{0}?platform={1}&version={2}", webServiceUrl, 0, version),
            .headers = {{"Content-Type", "application/json"}},
            .timeout = kPatience},
           [](const HttpAnswer& answer) {
             if (answer.failure == HttpFailure::TIMEOUT) DebugCustom::LogWarning("MasterInfo Error: Timeout 7s");
             DebugCustom::Log("MasterInfoResponse=" + answer.body);
             bool hasTime = false;
             if (answer.failure != HttpFailure::NONE)
               DebugCustom::LogWarning("MasterInfo get data error: {0}", answer.status);
             else
               try {
                 MasterInfo::SetServerTime(FromText<MasterInfoResponse>(answer.body).dateTime);
                 hasTime = true;
               } catch (const std::exception& error) {
                 DebugCustom::LogWarning("MasterInfo request data error: {0}", error.what());
               }
             End(hasTime);
           });
}
