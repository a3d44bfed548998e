// What premium members have more of.
#pragma once
#include <cmath>

// What chests cost in gems for who has a discount. Halves go to the even neighbour.
template <class Discount>
struct ChestPrices {
  static int GetCostDeluxeChestX1() { return Discounted(300); }
  static int GetCostDeluxeChestX10() { return Discounted(2700); }
  static int GetCostGemstoneChestRareX1() { return Discounted(200); }
  static int GetCostGemstoneChestRareX10() { return Discounted(1800); }
  static int GetCostGearChestX1() { return Discounted(300); }
  static int GetCostGearChestX10() { return Discounted(2700); }

private:
  static int Discounted(int gems) { return int(std::nearbyint((1 - Discount::GetDiscountChestPrice()) * float(gems))); }
};

// The shops ask VipUtils, whose discount is never less.
struct PremiumUtils : ChestPrices<PremiumUtils> {
  static constexpr int GOLD_PER_DAY = 200'000, GEMS_PER_DAY = 500;
  static constexpr int BONUS_RECHARGE_MP = 2;
  static constexpr float PERCENT_DISCOUNT_GEMS_OPEN_CHEST = 0.1f;  // shares, as the next
  static constexpr float REWARD_BONUS_IN_CHALLENGE_MODE = 1, IDLE_SPEED_BONUS = 1;

  static bool IsPremium();
  static int GetMaxTimeRechargeMp();              // for each real-time battle
  static float GetChallengeModeRewardMultiply();  // of what is won
  static float GetIdleSpeed();                    // not used yet
  static float GetDiscountChestPrice();
};
