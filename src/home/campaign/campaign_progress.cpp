/*
 * Paints one stage cell of the campaign row from its id and status, setting every part on each
 * Load so that a reused cell keeps nothing old.
 */
#include "home/campaign/campaign_progress.h"

#include "data/campaign/campaign_map.h"
#include "data/campaign/campaign_stage.h"
#include "data/campaign/campaign_utils.h"

COMPONENT(CellCampaignProgress)

void CellCampaignProgress::Load(int stageId, CampaignStageStatus status) {
  const CampaignStageData* stage = GameData::staticData.campaign->GetStageData(stageId);
  const bool isBattling = status == CampaignStageStatus::BATTLING, isLocked = status == CampaignStageStatus::LOCKED;
  // Whatever is neither fought now nor locked counts as passed.
  bg->sprite = isBattling ? sprBattling : isLocked ? sprLocked : sprPassed;
  textStageId->text = CampaignUtils::GetStageNameId(stageId);
  textStageId->object.SetShown(isBattling);
  iconBattling->SetShown(isBattling);
  iconLock->SetShown(isLocked);
  // An id without stage data simply gets no boss label.
  labelBoss->SetShown(stage && stage->isStageBoss);
}
