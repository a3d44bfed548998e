#include "data/events/remote_config.h"

#include "core/master_info.h"

bool RemoteConfig::IsActivateNow(const std::optional<EventTimeData>& window) {
  return MasterInfo::IsFetchedData() && isFetchedData && window && window->IsActivateNow();
}
