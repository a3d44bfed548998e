#include "data/campaign/campaign_stage.h"

#include "core/ids/items.h"

std::vector<GroupSpawnData> CampaignSpawnWaveData::GetAllGroups() const {
  std::vector<GroupSpawnData> all = groups;
  for (const InfoTemplateWaveData& placed : listTemplateWave)
    for (GroupSpawnData group : placed.templateWaveData.groups) {
      group.id = placed.idEnemyWaveTemplate;
      group.timeStart += placed.timeStartWaveTemplate;
      all.push_back(group);
    }
  if (isUseLevelEnemyObj)
    for (GroupSpawnData& group : all) group.level = levelEnemyNormalInWave;
  return all;
}

std::vector<RewardData> CampaignStageData::GetCompleteRewards(bool isModeHard) const {
  std::vector<RewardData> rewards;
  for (const RewardData& plain : {RewardData{ItemType::GOLD, gold}, {ItemType::GEM, gems}, {ItemType::EXP, expAccount}})
    if (plain.quantity > 0) rewards.push_back(plain);
  if (!isModeHard) rewards.insert(rewards.end(), completeRewards.begin(), completeRewards.end());
  return rewards;
}

int CampaignStageData::GetTotalEnemy() const {
  int total = 0;
  for (const CampaignSpawnWaveData& wave : waves) {
    if (wave.isBoss) {
      ++total;
      continue;
    }
    for (const GroupSpawnData& group : wave.GetAllGroups()) total += group.totalMonsters;
  }
  return total;
}

float CampaignStageData::GetAverageBounty() const { return float(gold) / float(std::max(GetTotalEnemy(), 1)); }

int CampaignStageData::GetHighestLevel() const {
  int highest = 0;
  for (const CampaignSpawnWaveData& wave : waves)
    if (wave.isUseLevelEnemyObj) {
      highest = std::max(highest, wave.levelEnemyNormalInWave);
    } else {
      for (const GroupSpawnData& group : wave.groups) highest = std::max(highest, group.level);
    }
  return highest;
}
