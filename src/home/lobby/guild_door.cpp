#include "home/lobby/guild_door.h"

#include "core/home_arrival.h"
#include "core/master_info.h"
#include "data/campaign/campaign_utils.h"
#include "data/user_data.h"
#include "startup/net/behind_wait.h"
#include "startup/net/db_service.h"
#include "views/account_door.h"
#include "views/unlock_toast.h"

void EnterGuild() {
  UIManager& screens = *UIManager::Instance();
  if (!CheckUnlocked(CampaignUtils::STAGE_UNLOCK_GUILD)) return;
  if (!MasterInfo::IsFetchedData()) return screens.ShowToastMessageError(MessageErrorType::NETWORK_CONNECTION_FAILED);
  if (MasterInfo::GetAppStatus() != AppStatus::NORMAL)
    return screens.ShowToastMessageError(MessageErrorType::UPDATE_NEW_VERSION);
  WithAccount(OpenGuild);
}

void OpenGuild() {
  DBService::Instance()->dbGuild.GetUserGuild(BehindWait([](bool isSuccess) {
    if (isSuccess) return OpenUI(UIKey::GUILD);
    ThisRun<HomeArrival>().entersGuildBoss = false;
    UIManager::Instance()->ShowToastMessageError(MessageErrorType::DEFAULT);
  }));
}
