#include "data/campaign/campaign_stage.h"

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
    if (wave.isBoss) ++total;
    for (const GroupSpawnData& group : wave.groups)
      if (!wave.isBoss) total += group.totalMonsters;
  }
  return total;
}

float CampaignStageData::GetAverageBounty() const { return float(gold) / float(std::max(GetTotalEnemy(), 1)); }

int CampaignStageData::GetHighestLevel() const {
  int highest = 0;
  for (const CampaignSpawnWaveData& wave : waves)
    for (const GroupSpawnData& group : wave.groups) highest = std::max(highest, group.level);
  return highest;
}
