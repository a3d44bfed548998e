#include "core/ids/items.h"
#include "data/campaign/campaign_stage.h"
#include "data/campaign/campaign_utils.h"
#include "data/game_data.h"
#include "data/items/item_data.h"
#include "data/records/item_utils.h"
#include "data/rules/chest_utils.h"

std::vector<RewardData> ItemData::GetUseRewards(int count) const {
  if (!isUseable) return {};
  switch (type) {
    case ItemType::TIME_MACHINE_2:
    case ItemType::TIME_MACHINE_6:
    case ItemType::TIME_MACHINE_12: {
      const CampaignStageData* stage = CampaignUtils::CurrentStageData();
      return stage ? stage->GetTimeMachineRewards(value, count) : std::vector<RewardData>();
    }
    case ItemType::GEMSTONE_BAG_LOW_GRADE: return ChestUtils::GetRewardLowGradeGemstoneBag(count);
    case ItemType::GEMSTONE_BAG_MID_GRADE: return ChestUtils::GetRewardMidGradeGemstoneBag(count);
    case ItemType::GEMSTONE_BAG_HIGH_GRADE: return ChestUtils::GetRewardHighGradeGemstoneBag(count);
    case ItemType::CHEST_WORLD_BOSS: return ChestUtils::GetRandomRewardChestWorldBoss(false, count);
    case ItemType::CHEST_ARENA_SPECIAL: return ChestUtils::GetRandomRewardChestArenaSpecial(count);
    default: return {};
  }
}

bool ItemUtils::Use(ItemType type, int count) {
  const ItemData* item = GameData::staticData.items->GetData(type);
  if (!item || count <= 0 || GetQuantityHave(type) < count) return false;
  const std::vector<RewardData> rewards = item->GetUseRewards(count);
  if (rewards.empty()) return false;
  Consume(type, count, "use_item");
  Receive(rewards, "use_item", {.showPopup = true});
  return true;
}
