// What the player's own VIP level and a membership give.
#include "core/static_value.h"
#include "data/profile/premium.h"
#include "data/profile/vip_data.h"
#include "data/records/user_profile_data.h"
#include "data/records/user_purchase_data.h"
#include "data/user_data.h"

bool PremiumUtils::IsPremium() { return User().profile.IsPremiumMember(); }
int PremiumUtils::GetMaxTimeRechargeMp() { return 3 + (IsPremium() ? BONUS_RECHARGE_MP : 0); }
float PremiumUtils::GetChallengeModeRewardMultiply() { return 1 + (IsPremium() ? REWARD_BONUS_IN_CHALLENGE_MODE : 0); }
float PremiumUtils::GetDiscountChestPrice() { return IsPremium() ? PERCENT_DISCOUNT_GEMS_OPEN_CHEST : 0; }
float PremiumUtils::GetIdleSpeed() { return 1 + (IsPremium() ? IDLE_SPEED_BONUS : 0); }

int VipUtils::GetCurrentVipLevel() { return GetVipByPoint(User().profile.vipPoints); }
const VipData* VipUtils::GetCurrentVipData() { return GameData::staticData.vip->GetData(GetCurrentVipLevel()); }

const VipData& VipUtils::Benefits() {
  static const VipData none;
  const VipData* own = GetCurrentVipData();
  return own ? *own : none;
}

bool VipUtils::IsUnlockX2IdleSpeed() {
  for (const VipData& row : *GameData::staticData.vip)
    if (row.unlockX2IdleSpeed) return GetCurrentVipLevel() >= row.id;
  return true;
}

int VipUtils::GetDailyLimitGoldFarming() {
  return StaticValue::DAILY_LIMIT_PLAY_GOLD_FARMING + Benefits().dailyGoldFarmingExtraTurns;
}
int VipUtils::GetDailyLimitBossHunting() {
  return StaticValue::DAILY_LIMIT_PLAY_BOSS_HUNTING + Benefits().dailyBossHuntingExtraTurns;
}
int VipUtils::GetDailyLimitWorldBoss() {
  return StaticValue::DAILY_LIMIT_PLAY_WORLD_BOSS + Benefits().dailyWorldBossExtraTurns;
}

float VipUtils::GetDiscountChestPrice() {
  return std::max(Benefits().discountPriceChest, PremiumUtils::GetDiscountChestPrice());
}

bool VipUtils::IsUnlockFastAds() { return User().purchases.isRemovedAds; }
