// What premium members have more of.
#pragma once

struct PremiumUtils {
  static constexpr int GOLD_PER_DAY = 200'000, GEMS_PER_DAY = 500;

  static bool IsPremium();
  static int GetMaxTimeRechargeMp();              // for each real-time battle
  static float GetChallengeModeRewardMultiply();  // of what is won
  static float GetIdleSpeed();
};
