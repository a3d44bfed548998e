#include "views/unlock_toast.h"

#include "core/ui/ui_manager.h"
#include "data/campaign/campaign_utils.h"

void ShowToastMessageUnlock(int stageId) {
  UIManager::Instance()->Refuse(CampaignUtils::GetMessageUnlockStage(stageId), false);
}

bool CheckUnlocked(int stageId) {
  if (!HasReached(stageId)) ShowToastMessageUnlock(stageId);
  return HasReached(stageId);
}
