#include "data/modes/dungeon_data.h"

#include "core/debug_custom.h"
#include "core/ids/items.h"
#include "engine/base/random.h"

namespace {
constexpr int kCards = 3;
bool IsTheEnd(const DungeonStageData& stage) { return stage.stageIndex >= DungeonData::TOTAL_STAGES - 1; }
}  // namespace

std::vector<RewardData> DungeonStageData::GetCompleteRewards() const {
  if (isRewardStage) return {};
  std::vector<RewardData> rewards{
      {ItemType::GOLD, gold}, {ItemType::DUNGEON_STONE, stone}, {ItemType::DUNGEON_TOKEN, tokens}};
  std::erase_if(rewards, [](const RewardData& reward) { return reward.quantity <= 0; });
  return rewards;
}

// At the dungeon's end two cards hold half a reward, and the third a whole one.
std::vector<RewardData> DungeonStageData::GetCardRewards() const {
  std::vector<RewardData> pool = poolRewards;
  if (!isRewardStage) return pool;
  if (!IsTheEnd(*this)) {
    chance.Shuffle(pool);
    pool.resize(kCards);
    return pool;
  }
  const auto any = [](const std::vector<RewardData>& rewards) {
    return rewards.at(std::size_t(chance.Index(int(rewards.size()))));
  };
  std::erase_if(pool, [](const RewardData& reward) { return reward.type == ItemType::GEARS_CHEST; });
  for (RewardData& reward : pool) reward.quantity = reward.quantity / 2;
  return {any(pool), any(pool), any(poolRewards)};
}

int DungeonStageData::DrawCardReward() const {
  if (!IsTheEnd(*this)) return chance.Index(kCards);
  if (chance.Whole(1, 100) <= 20) return 2;
  return chance.Unit() <= .5f ? 0 : 1;
}

const DungeonStageData* DungeonData::GetDungeonStageData(int index) const {
  if (index >= 0 && index < int(stages.size())) return &stages[std::size_t(index)];
  DebugCustom::LogError(Format("GetDungeonStage NULL={0}", index));
  return nullptr;
}

std::vector<RewardData> DungeonData::GetRewards(int stageIndex) const {
  const DungeonStageData* stage = GetDungeonStageData(stageIndex);
  return stage ? stage->GetCompleteRewards() : std::vector<RewardData>();
}

float DungeonData::GetPowerScale(int stageIndex) {
  if (stageIndex > 42) return 1.6f;
  float scale = .3f;
  for (int stage = 1; stage <= stageIndex; ++stage) {
    if (stage % STAGES_PER_FLOOR == 0)
      scale += .15f;
    else if (stage % 3 == 0)
      scale += .025f;
  }
  DebugCustom::LogFormat("StageIndex={0}, PowerScale={1}", stageIndex, scale * 100);
  return scale;
}

float DungeonData::GetBlessingValueX1(StatsModifierType statType) {
  switch (statType) {
    case StatsModifierType::ATTACK_PERCENT_TB: return BLESSING_BONUS_ATTACK_PERCENT;
    case StatsModifierType::MAX_HP_PERCENT_TB: return BLESSING_BONUS_HP_PERCENT;
    case StatsModifierType::CRIT_RATE_TB: return BLESSING_BONUS_CRIT_RATE;
    case StatsModifierType::SPEED_TB: return BLESSING_BONUS_SPEED;
    default: return 0;
  }
}

float DungeonData::GetBlessingValue(StatsModifierType statType, int countBlessing) {
  return GetBlessingValueX1(statType) * float(countBlessing);
}
