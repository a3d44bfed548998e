#include "home/campaign/campaign_progress.h"

#include "data/campaign/campaign_utils.h"

COMPONENT(CellCampaignProgress)

void CellCampaignProgress::Load(int stageId, CampaignStageStatus status) {
  constexpr int kBossEvery = 10;
  const bool isBattling = status == CampaignStageStatus::BATTLING, isLocked = status == CampaignStageStatus::LOCKED;
  bg->sprite = isBattling ? sprBattling : isLocked ? sprLocked : sprPassed;
  textStageId->text = CampaignUtils::GetStageNameId(stageId);
  textStageId->object.SetShown(isBattling);
  iconBattling->SetShown(isBattling);
  iconLock->SetShown(isLocked);
  labelBoss->SetShown(stageId % kBossEvery == 0);
}
