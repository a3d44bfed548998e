// VIP levels, which grow with every purchase.
#pragma once
#include "data/profile/premium.h"
#include "data/reward.h"
#include "data/static_table.h"

struct VipData {
  int id = 0;  // the level
  int point = 0;
  std::vector<RewardData> rewards;  // once, when the level is reached
  float afkExpBonus = 0, afkGoldBonus = 0, afkTokenBonus = 0;
  int dailyFreeGold = 0, dailyFreeGems = 0;
  int dailyGoldFarmingExtraTurns = 0, dailyBossHuntingExtraTurns = 0, dailyWorldBossExtraTurns = 0;
  float pvpAttackBonus = 0, pvpHpBonus = 0;
  float discountPriceChest = 0;
  float summonRateIncrease = 0;
  bool unlockX2IdleSpeed = false;  // from this level on
  FIELDS(id, point, rewards, afkExpBonus, afkGoldBonus, afkTokenBonus, dailyFreeGold, dailyFreeGems,
         dailyGoldFarmingExtraTurns, dailyBossHuntingExtraTurns, dailyWorldBossExtraTurns, pvpAttackBonus, pvpHpBonus,
         discountPriceChest, summonRateIncrease, unlockX2IdleSpeed)

  std::vector<RewardData> GetDailyRewards() const;
};

struct StaticVipData : StaticTable<VipData, &VipData::id> {
  StaticVipData() : StaticTable("tables/vip", {.says = "Vip id not found="}) {}
};

struct VipUtils : ChestPrices<VipUtils> {
  static int GetMaxVipLevel();
  static int GetVipByPoint(int points);
  static int GetVipPointByPrice(float dollars);  // one of the store's prices, as 4.99

  // What the player's own level gives: data/records/vip_benefits.cpp
  static int GetCurrentVipLevel();
  static const VipData* GetCurrentVipData();
  static float GetIdleExpBonus() { return Benefits().afkExpBonus; }  // shares, added to 1
  static float GetIdleGoldBonus() { return Benefits().afkGoldBonus; }
  static float GetIdleTokenBonus() { return Benefits().afkTokenBonus; }
  static bool IsUnlockX2IdleSpeed();
  static int GetDailyLimitGoldFarming();
  static int GetDailyLimitBossHunting();
  static int GetDailyLimitWorldBoss();
  static float GetSummonRateBonus() { return Benefits().summonRateIncrease; }
  static float GetDiscountChestPrice();  // premium members have at least a tenth
  static bool IsUnlockFastAds();         // ads are over at once and pay

private:
  static const VipData& Benefits();  // empty for a level that the table lacks
};

// With those of that price at the end; a gift brings none.
std::vector<RewardData> WithVipPoints(std::vector<RewardData> rewards, float dollars);
