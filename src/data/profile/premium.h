// What premium members have more of.
#pragma once

struct PremiumUtils {
  static bool IsPremium();
  static int GetMaxTimeRechargeMp();              // for each real-time battle
  static float GetChallengeModeRewardMultiply();  // of what is won
  static float GetIdleSpeed();
};
