#include "data/modes/mode_maze_data.h"

#include <algorithm>

#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "data/campaign/campaign_utils.h"
#include "data/user_data.h"

// ---- kinds of tiles
int MazeBlockDetail::GetAbilityPeriod(MazeBlockType type) {
  switch (type) {
    case MazeBlockType::Watcher: return BLOCK_OPENED_TO_USE_ABILITY_WATCHER;
    case MazeBlockType::Shaman: return BLOCK_OPENED_TO_USE_ABILITY_SHAMAN;
    case MazeBlockType::Priest: return BLOCK_OPENED_TO_USE_ABILITY_PRIEST;
    default: return 0;
  }
}

std::string MazeBlockDetail::GetName() const { return Localize(name); }

std::string MazeBlockDetail::GetDescription() const {
  std::vector<std::string> rates;
  for (const float value : values) rates.push_back(ToStringRate(value));
  return FormatValues(Localize(description), std::vector<FormatValue>(rates.begin(), rates.end()));
}

std::string MazeBlockDetail::GetDescription(MazeTempleBlessing blessing) const {
  const std::string text = Localize(formatDesc.at(std::size_t(blessing)));
  if (blessing == MazeTempleBlessing::Heal) return Format(text, ToStringRate(values.at(0)));
  return blessing == MazeTempleBlessing::Energy ? Format(text, int(values.at(1))) : text;
}

// ---- what floors give
std::vector<RewardData> MazeFloorData::GetBagPoolRewards() {
  return {{ItemType::GOLD, 50000}, {ItemType::GEM, 100}, {ItemType::MAZE_TOKEN, 70}};
}

std::vector<RewardData> MazeFloorData::GetChestPoolRewards() const {
  std::vector<RewardData> pool = poolRewards;
  if (!HasReached(CampaignUtils::STAGE_UNLOCK_SIGNATURE_ITEMS))
    std::erase_if(pool, [](const RewardData& reward) { return reward.IsTypeSignatureItem(); });
  return pool;
}

int MazeFloorData::GetChestPassPoints() const { return floorIndex == 8 ? 6 : floorIndex == 5 ? 3 : 1; }

// ---- the pass
std::vector<RewardData> MazeBattlePassData::GetFreeRewards() const {
  std::vector<RewardData> rewards = freeRewards;
  if (freeTokens > 0) rewards.emplace(rewards.begin(), ItemType::MAZE_TOKEN, freeTokens);
  return rewards;
}

std::vector<RewardData> MazeBattlePassData::GetPaidRewards() const {
  std::vector<RewardData> rewards = paidRewards;
  if (paidTokens > 0) rewards.emplace_back(ItemType::MAZE_TOKEN, paidTokens);
  if (paidGems > 0) rewards.emplace_back(ItemType::GEM, paidGems);
  return rewards;
}

// ---- the whole
const MazeFloorData* ModeMazeData::GetFloorData(int index) const {
  return index >= 0 && index < int(floors.size()) ? &floors[std::size_t(index)] : nullptr;
}

const MazeBlockDetail* ModeMazeData::GetBlockDetail(MazeBlockType type) const {
  const auto found = std::ranges::find(blocks, type, &MazeBlockDetail::type);
  return found == blocks.end() ? nullptr : &*found;
}

float ModeMazeData::GetValue(MazeBlockType type, std::size_t index) const {
  const MazeBlockDetail* detail = GetBlockDetail(type);
  if (!detail) throw std::out_of_range(Format("the maze has no {0}", NameOf(type)));
  return detail->values.at(index);
}

float ModeMazeData::GetRateRewards(MazeBlockType blockType, int floorIndex) const {
  const MazeFloorData& floor = floors.at(std::size_t(floorIndex));
  if (floor.type == MazeFloorType::Rewarded) return 1;
  const float firstPower = floors.front().powerNormalMonsters;
  float allFloors = 0;
  for (const MazeFloorData& each : floors)
    if (each.type != MazeFloorType::Rewarded) allFloors += each.powerNormalMonsters / firstPower;
  const float normalRate = floor.powerNormalMonsters / firstPower / (8 * allFloors);
  if (blockType == MazeBlockType::NormalMonsters) return normalRate;
  return normalRate * (blockType == MazeBlockType::Boss ? 4.0f : 2.0f);
}

StatsModifiers ModeMazeData::GetPotionModifiers(int used) {
  if (used <= 0) return {};
  const float bonus = float(used) * RESURRECTION_POTION_BUFF_RATE;
  return {{StatsModifierType::SCALE_ATTACK_TB, bonus},
          {StatsModifierType::SCALE_HP_TB, bonus},
          {StatsModifierType::SCALE_DEF_TB, bonus}};
}
