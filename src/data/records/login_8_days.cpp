#include "data/records/login_8_days.h"

#include <algorithm>

#include "core/ids/items.h"
#include "data/profile/vip_data.h"
#include "data/records/user_profile_data.h"
#include "data/user_data.h"

std::vector<RewardData> Login8DayData::GetRewards(bool isFree) const {
  constexpr int kFragments = 10;
  const Tier tier = dayIndex == 1 || dayIndex == 4 ? Tier::SR : Tier::R;
  if (isFree)
    return {freeReward,
            RewardData(RewardHeroFragmentDetail{.tierRandom = tier, .isHideHeroSpecial = true}, kFragments)};
  return WithVipPoints(
      {paidReward, {ItemType::KEY_DELUXE_CHEST, keys}, {ItemType::GOLD, gold}, {ItemType::TOKEN_LEVEL_UP, tokens}},
      GameData::staticData.login8Days->priceUSD);
}

bool Login8DayData::IsClaimed(bool isFree) const {
  const UserProfileData& profile = User().profile;
  return isFree ? std::ranges::count(profile.claimed8DayLoginFree, dayIndex) > 0
                : dayIndex < profile.countClaimed8DayPaid;
}

DateTime Login8DayData::GetDayAvailable() const { return User().profile.firstTimeLogin.StartOfDay().AddDays(dayIndex); }
