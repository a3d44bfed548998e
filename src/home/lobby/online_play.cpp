/*
 * Lets an online mode go ahead if clock, settings and app status all allow it, and otherwise shows
 * one toast.
 */
#include "home/lobby/online_play.h"

#include "core/master_info.h"
#include "core/ui/ui_manager.h"
#include "data/events/remote_config.h"

bool CheckOnlinePlay() {
  const bool isConnected = MasterInfo::IsFetchedData() && RemoteConfig::isFetchedData;
  if (isConnected && MasterInfo::GetAppStatus() == AppStatus::NORMAL) return true;
  // A missing connection is named before an outdated app.
  UIManager::Instance()->ShowToastMessageError(isConnected ? MessageErrorType::UPDATE_NEW_VERSION
                                                           : MessageErrorType::NETWORK_CONNECTION_FAILED);
  return false;
}
