// The maps of the campaign, content/tables/campaign/maps/, and their stages, which are made from each map's recipe.
//   GameData::staticData.campaign->GetMapDataByStageId(307)->GetMapName()
//   GameData::staticData.campaign->GetStageData(307)->waves
#pragma once
#include "data/campaign/campaign_stage.h"
#include "data/campaign/stage_recipe.h"
#include "data/game_data.h"
#include "data/static_table.h"

struct CampaignMapData {
  std::string GetMapName() const;  // in the player's language
  const RewardData* GetStarReward(int index) const;

  int mapIndex = 0;  // from 0
  std::string mapName;
  int numberStages = 0;
  float scaleHpModeHard = 2;            // half of it is what enemies have more HP in hard mode
  std::vector<RewardData> starRewards;  // of the three star chests
  float rateEmblemLv1 = 0, rateEmblemLv2 = 0, rateEmblemLv3 = 0;  // idle finds a minute
  StageRecipe stages;

  FIELDS(mapIndex, mapName, numberStages, scaleHpModeHard, starRewards, rateEmblemLv1, rateEmblemLv2, rateEmblemLv3,
         stages)
};

struct StaticCampaignData : StaticTable<CampaignMapData, &CampaignMapData::mapIndex> {
  StaticCampaignData();

  const CampaignMapData* GetMapData(int mapIndex) const { return GetData(mapIndex); }
  const CampaignMapData* GetMapDataByStageId(int stageId) const { return GetData(stageId / 100 - 1); }
  const CampaignStageData* GetStageData(int stageId) const;  // none without a log line: a save may name any
  const std::vector<CampaignStageData>& GetStages(int mapIndex) const;

private:
  OrderedMap<int, std::vector<CampaignStageData>> stagesOfMaps;
};
