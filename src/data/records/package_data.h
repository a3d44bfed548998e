// What is bought once and pays for a while: the month's battle pass, memberships, gems for maps. What was bought and
// claimed is in User().purchases.
#pragma once
#include "core/ids/offers.h"
#include "data/reward.h"
#include "data/static_table.h"

struct BattlePassLevelData {
  std::vector<RewardData> free, paid;
  FIELDS(free, paid)
};

struct BattlePassData {
  static constexpr const char* kFile = "tables/battle_pass";

  bool IsNotifyReady() const;
  std::vector<RewardData> GetAvailableRewards() const;  // all that is reached and not claimed yet
  static RewardData GetChestNormalRewards();            // what one of its chests holds

  std::string product;
  float priceUSD = 0;
  int gemsForLevel = 0;
  std::vector<BattlePassLevelData> levels;  // from 0
  FIELDS(product, priceUSD, gemsForLevel, levels)
};

struct PremiumPlanData {
  int days = 0;
  std::string product;
  float priceUSD = 0;
  FIELDS(days, product, priceUSD)
};

struct StaticPremiumPlanData : StaticTable<PremiumPlanData, &PremiumPlanData::days> {
  StaticPremiumPlanData() : StaticTable("tables/premium_plans") {}
};

struct SubscriptionData {
  SubscriptionPackID id = SubscriptionPackID::Basic;
  std::string displayName;  // English
  std::string product;
  float priceUSD = 0;
  std::vector<RewardData> rewards;  // at once
  std::vector<RewardData> dailyRewards;
  FIELDS(id, displayName, product, priceUSD, rewards, dailyRewards)
};

struct StaticSubscriptionData : StaticTable<SubscriptionData, &SubscriptionData::id> {
  StaticSubscriptionData() : StaticTable("tables/subscriptions") {}
};

struct RemoveAdsData {
  static constexpr const char* kFile = "tables/remove_ads";

  std::string product;
  float priceUSD = 0;
  FIELDS(product, priceUSD)
};

struct CampaignMapCompletedRewardData {
  bool IsClaimed() const;
  bool IsReached() const;  // the map is completed
  bool IsReady() const;

  int mapIndex = 0;  // the first map is 0
  int gems = 0;
  FIELDS(mapIndex, gems)
};

struct DataPackageCampaignGem {
  static constexpr const char* kFile = "tables/campaign_gems";

  bool IsOffered() const;  // on sale, or some of its gems are still to come
  bool IsNotifyReady() const;

  std::string product;
  float priceUSD = 0;
  std::vector<CampaignMapCompletedRewardData> rewards;
  FIELDS(product, priceUSD, rewards)
};
