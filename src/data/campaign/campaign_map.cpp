#include "data/campaign/campaign_map.h"

#include "core/localize_manager.h"
#include "data/campaign/campaign_utils.h"

std::string CampaignMapData::GetMapName() const { return Localize(mapName); }

const RewardData* CampaignMapData::GetStarReward(int index) const {
  if (index >= 0 && index < int(starRewards.size())) return &starRewards[std::size_t(index)];
  DebugCustom::LogError(Format("Invalid star reward index={0}", index));
  return nullptr;
}

StaticCampaignData::StaticCampaignData() : StaticTable("tables/campaign/maps", {.says = "Not found="}) {
  const StagePlans plans;
  for (const CampaignMapData& map : *this)
    stagesOfMaps[map.mapIndex] = map.stages.MakeStages(map.mapIndex, map.numberStages, plans);
}

const std::vector<CampaignStageData>& StaticCampaignData::GetStages(int mapIndex) const {
  return stagesOfMaps.at(mapIndex);
}

const CampaignStageData* StaticCampaignData::GetStageData(int stageId) const {
  const std::vector<CampaignStageData>* stages = stagesOfMaps.Find(CampaignUtils::GetMapIndex(stageId));
  const int index = CampaignUtils::GetStageIndex(stageId);
  return stages && index >= 0 && index < int(stages->size()) ? &(*stages)[std::size_t(index)] : nullptr;
}
