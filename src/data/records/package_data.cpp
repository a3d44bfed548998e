#include "data/records/package_data.h"

#include "core/game_config.h"
#include "core/ids/items.h"
#include "core/saved_id.h"
#include "data/campaign/campaign_utils.h"
#include "data/records/user_purchase_data.h"
#include "data/user_data.h"

bool BattlePassData::IsNotifyReady() const { return !GetAvailableRewards().empty(); }

std::vector<RewardData> BattlePassData::GetAvailableRewards() const {
  const UserPurchaseData& purchases = User().purchases;
  std::vector<RewardData> all;
  for (int level = 0; level <= purchases.GetBattlePassLevel(); ++level) {
    const auto& [free, paid] = levels.at(std::size_t(level));
    if (level >= purchases.claimedBattlePassFree) all.insert(all.end(), free.begin(), free.end());
    if (level >= purchases.claimedBattlePassPay && purchases.isPurchasedBattlePass)
      all.insert(all.end(), paid.begin(), paid.end());
  }
  return all;
}

RewardData BattlePassData::GetChestNormalRewards() {
  switch (chance.Index(6)) {
    case 0: return {ItemType::GOLD, chance.Whole(30'000, 69'999)};
    case 1: return {ItemType::TOKEN_LEVEL_UP, chance.Whole(15, 25)};
    case 2: return {ItemType::TICKET_SPIN, 1};
    case 3: return {ItemType::TIME_MACHINE_2, 1};
    case 4: return {ItemType::TICKET_ARENA, 1};
    default: return {ItemType::GEMSTONE_BAG_LOW_GRADE, 1};
  }
}

bool CampaignMapCompletedRewardData::IsClaimed() const {
  return std::ranges::count(User().purchases.claimedMapRewards, SavedId(mapIndex)) > 0;
}

bool CampaignMapCompletedRewardData::IsReached() const {
  return mapIndex < GameConfig::Instance()->totalCampaignMaps && CampaignUtils::GetLastCompletedMap() > mapIndex;
}

bool CampaignMapCompletedRewardData::IsReady() const {
  return User().purchases.isPurchasedPackageCampaignGems && IsReached() && !IsClaimed();
}

bool DataPackageCampaignGem::IsOffered() const {
  const UserPurchaseData& purchases = User().purchases;
  return purchases.isActivePackageCampaignGems &&
         (!purchases.isPurchasedPackageCampaignGems || purchases.claimedMapRewards.size() < rewards.size());
}

bool DataPackageCampaignGem::IsNotifyReady() const {
  return std::ranges::any_of(rewards, &CampaignMapCompletedRewardData::IsReady);
}
