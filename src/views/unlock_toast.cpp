#include "views/unlock_toast.h"

#include "core/audio_tag.h"
#include "core/ui/ui_manager.h"
#include "data/campaign/campaign_utils.h"
#include "engine/ui/widget_sound.h"

void ShowToastMessageUnlock(int stageId) {
  UIManager::Instance()->ShowToastMessage(CampaignUtils::GetMessageUnlockStage(stageId), false);
  PlayWidgetSound(AudioTag::SFX_ERROR);
}

bool CheckUnlocked(int stageId) {
  if (!HasReached(stageId)) ShowToastMessageUnlock(stageId);
  return HasReached(stageId);
}
