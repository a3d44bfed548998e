#include "data/profile/premium.h"

#include "data/user_data.h"

bool PremiumUtils::IsPremium() { return GameData::userData.profile.IsPremiumMember(); }
int PremiumUtils::GetMaxTimeRechargeMp() { return IsPremium() ? 5 : 3; }
float PremiumUtils::GetChallengeModeRewardMultiply() { return IsPremium() ? 2 : 1; }
float PremiumUtils::GetIdleSpeed() { return IsPremium() ? 2 : 1; }
