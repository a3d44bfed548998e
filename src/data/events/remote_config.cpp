#include "data/events/remote_config.h"

#include "core/master_info.h"
#include "data/events/game_event_data.h"
#include "data/game_data.h"

void RemoteEventStarts::VisitFields(FieldVisitor& visitor) {
  for (const BaseGameEventData& event : *GameData::staticData.events)
    visitor.One(event.startKey, &eventStarts[event.id], fieldTypeOf<std::int64_t>);
}

std::vector<EventTimeData> RemoteConfigResponse::Windows() const {
  std::vector<EventTimeData> windows;
  for (const auto* window : {&data_package_monthly, &data_package_step, &data_event_ultimate_forge})
    if (*window) windows.push_back(**window);
  return windows;
}

bool RemoteConfig::IsActivateNow(const std::optional<EventTimeData>& window) {
  return MasterInfo::IsFetchedData() && isFetchedData && window && window->IsActivateNow();
}
