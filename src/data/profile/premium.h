// What premium members have more of.
#pragma once

struct PremiumUtils {
  static constexpr int GOLD_PER_DAY = 200'000, GEMS_PER_DAY = 500;
  static constexpr int BONUS_RECHARGE_MP = 2;
  static constexpr float PERCENT_DISCOUNT_GEMS_OPEN_CHEST = 0.1f;  // shares, as the next
  static constexpr float REWARD_BONUS_IN_CHALLENGE_MODE = 1, IDLE_SPEED_BONUS = 1;

  static bool IsPremium();
  static int GetMaxTimeRechargeMp();              // for each real-time battle
  static float GetChallengeModeRewardMultiply();  // of what is won
  static float GetIdleSpeed();
};
