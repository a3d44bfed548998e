#include "data/rules/chest_utils.h"

#include "core/ids/items.h"
#include "data/game_data.h"
#include "data/goods/gemstone_data.h"

namespace {
// Chances in percent; what is left goes to the lowest level.
struct GemstoneBag {
  int lowestLevel, percentNext, percentHighest;
};

std::vector<RewardData> Open(const GemstoneBag& bag, int times) {
  std::vector<RewardData> rewards;
  for (int i = 0; i < times; ++i) {
    const int roll = chance.Whole(1, 100);
    const int level = bag.lowestLevel + (roll <= bag.percentHighest + bag.percentNext) + (roll <= bag.percentHighest);
    const GemstoneID id = GameData::staticData.gemstones->GetRandomGemstone(level);
    if (id != GemstoneID::NONE) rewards.push_back(RewardData(RewardGemstoneDetail{id}, 1));
  }
  return Shorten(rewards);
}
}  // namespace

std::vector<RewardData> ChestUtils::GetRewardLowGradeGemstoneBag(int times) { return Open({1, 9, 1}, times); }
std::vector<RewardData> ChestUtils::GetRewardMidGradeGemstoneBag(int times) { return Open({2, 5, 0}, times); }
std::vector<RewardData> ChestUtils::GetRewardHighGradeGemstoneBag(int times) { return Open({3, 9, 1}, times); }

std::vector<RewardData> ChestUtils::GetRandomRewardChestWorldBoss(bool isHighGradeChest, int times) {
  std::vector<RewardData> rewards{{ItemType::GEM, 0}};
  for (int i = 0; i < times; ++i) {
    rewards[0].quantity += chance.Whole(4, 15);
    if (!isHighGradeChest) continue;
    const float luck = chance.Unit();
    if (luck <= .1f) rewards.push_back({ItemType::GEMSTONE_BAG_LOW_GRADE, 1});
    if (luck <= .02f) rewards.push_back({ItemType::GEMSTONE_BAG_MID_GRADE, 1});
  }
  return Shorten(rewards);
}

std::vector<RewardData> ChestUtils::OpenWorldBossChests(const std::vector<RewardData>& won) {
  constexpr int kCommonChests = 9;  // those after them are of a higher grade
  std::vector<RewardData> opened;
  const auto open = [&opened](bool isHighGrade, int count) {
    if (count <= 0) return;
    for (const RewardData& found : GetRandomRewardChestWorldBoss(isHighGrade, count)) opened.push_back(found);
  };
  for (const RewardData& reward : won) {
    if (reward.type != ItemType::CHEST_WORLD_BOSS) {
      opened.push_back(reward);
      continue;
    }
    open(false, std::min(reward.quantity, kCommonChests));
    open(true, reward.quantity - kCommonChests);
  }
  return Shorten(opened);
}

std::vector<RewardData> ChestUtils::GetRandomRewardChestArenaSpecial(int times) {
  const auto open = []() -> RewardData {
    const int roll = chance.Whole(1, 100);
    if (roll == 1) return {ItemType::GEM, 3000};
    if (roll > 20) return {ItemType::GEM, 50};
    if (chance.Whole(0, 1) == 0) return {ItemType::GEM, 200};
    return RewardData(RewardHeroFragmentDetail{.isHideHeroSpecial = true}, 5);
  };
  std::vector<RewardData> rewards;
  for (int i = 0; i < times; ++i) rewards.push_back(open());
  return Shorten(rewards);
}
