#include "home/campaign/idle_products.h"

#include "core/master_info.h"
#include "data/goods/offer_data.h"
#include "data/profile/vip_data.h"
#include "data/records/item_utils.h"
#include "data/records/user_campaign_data.h"
#include "data/user_data.h"
#include "purchases/catalogue.h"
#include "views/cells/cell_reward.h"

IdleChest IdleChest::Current() {
  UserCampaignData& campaign = User().campaign;
  return {campaign.lastTimeGetAfkRewards, MasterInfo::GetCurrentDateTime(), campaign.LookAtIdleRewards()};
}

namespace {
// He has emptied the chest while the store made up its mind: the purchase adds what he didn't get then.
std::vector<RewardData> ReceiveRestOf(const IdleChest& chest, int times) {
  std::vector<RewardData> rest;
  for (const RewardData& reward : chest.rewards)
    if (UserCampaignData::IsMultiplied(reward)) rest.push_back({reward.type, reward.quantity * (times - 1)});
  return ItemUtils::Receive(rest, "idle_rewards");
}

std::vector<RewardData> ClaimTimes(int times, const Purchase& purchase) {
  UserCampaignData& campaign = User().campaign;
  const std::optional<IdleChest> chest = purchase.Purpose<IdleChest>();
  if (!chest) {  // a code is never spent on an empty chest
    if (campaign.GetAfkTimeInSeconds() < UserCampaignData::kLeastAfkSeconds) campaign.FillAfkTime();
    return campaign.ClaimIdleRewards(times);
  }
  if (chest->from != campaign.lastTimeGetAfkRewards) return ReceiveRestOf(*chest, times);
  const std::vector<RewardData> rewards = campaign.ClaimIdleRewards(times, chest->rewards);
  // The time since then fills the next one. It may have been the device's, which may be ahead.
  campaign.lastTimeGetAfkRewards = std::min(chest->until, MasterInfo::GetCurrentDateTime());
  return rewards;
}

void PayIdleRewards(const IdleRewardsProductData& sold, const Purchase& purchase) {
  std::vector<RewardData> rewards = ClaimTimes(sold.times, purchase);
  for (const RewardData& points : ItemUtils::Receive(WithVipPoints({}, sold.priceUSD), "idle_rewards"))
    rewards.push_back(points);
  ShowRewards(rewards);
}

const ProductKind kIdleProducts([](Catalogue& catalogue) {
  for (const IdleRewardsProductData& sold : *GameData::staticData.idleRewardsProducts)
    catalogue.Add(sold.product, sold.priceUSD, std::bind_front(PayIdleRewards, std::cref(sold)));
});
}  // namespace
