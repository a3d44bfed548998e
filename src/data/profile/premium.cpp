#include "data/profile/premium.h"

#include "data/records/user_profile_data.h"
#include "data/user_data.h"

bool PremiumUtils::IsPremium() { return User().profile.IsPremiumMember(); }
int PremiumUtils::GetMaxTimeRechargeMp() { return 3 + (IsPremium() ? BONUS_RECHARGE_MP : 0); }
float PremiumUtils::GetChallengeModeRewardMultiply() { return 1 + (IsPremium() ? REWARD_BONUS_IN_CHALLENGE_MODE : 0); }
float PremiumUtils::GetDiscountChestPrice() { return IsPremium() ? PERCENT_DISCOUNT_GEMS_OPEN_CHEST : 0; }
float PremiumUtils::GetIdleSpeed() { return 1 + (IsPremium() ? IDLE_SPEED_BONUS : 0); }
