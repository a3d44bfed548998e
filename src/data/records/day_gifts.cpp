#include "data/records/day_gifts.h"

#include <algorithm>

#include "data/records/user_item_data.h"
#include "data/records/user_profile_data.h"
#include "data/records/whole_save.h"
#include "data/user_data.h"

namespace {
// He may also have begun a game of its own on each phone.
bool IsOfOneGame(const UserProfileData& save, const UserProfileData& other) {
  return std::ranges::any_of(save.grownFrom,
                             [&](std::int64_t copy) { return std::ranges::count(other.grownFrom, copy) > 0; });
}

void Take(const UserProfileData& other, UserProfileData& profile, UserItemData& items) {
  // Of an older version, see ValidateTime, which waits for the server's time.
  if (profile.dayGifts.empty()) profile.NoteGifts({profile.lastDayLogin});
  const bool isOfOneGame = IsOfOneGame(other, profile);  // else they only count as had: none comes later either
  for (const DayGifts& gifts : other.dayGifts) {
    const bool hasBrought = gifts.gold > 0 || gifts.gems > 0;
    if (!hasBrought || profile.HasGiftsOf(gifts.day, gifts.isOfMember)) continue;
    profile.NoteGifts(gifts);
    if (!isOfOneGame) continue;
    // Else a membership that is owed would bring them once more.
    if (gifts.day == profile.lastDayLogin)
      (gifts.isOfMember ? profile.isReceivePremiumGiftToday : profile.isReceiveVipGiftToday) = true;
    items.gold += gifts.gold;
    items.gem += gifts.gems;
    items.isDataChanged = true;
  }
}
}  // namespace

std::string WithGiftsOf(const std::string& other, const std::string& wholeSave) {
  const UserProfileData others = ProfileIn(other);
  UserProfileData profile = ProfileIn(wholeSave);
  auto items = RecordIn<UserItemData>(wholeSave, "/items");
  if (IsOfOneGame(others, profile)) Take(others, profile, items);
  if (!items.isDataChanged) return wholeSave;
  return MergeJson(wholeSave, "{\"items\":{\"gold\":" + ToText(items.gold) + ",\"gem\":" + ToText(items.gem) +
                                  "},\"profile\":{\"dayGifts\":" + ToText(profile.dayGifts) +
                                  ",\"isReceivePremiumGiftToday\":" + ToText(profile.isReceivePremiumGiftToday) +
                                  ",\"isReceiveVipGiftToday\":" + ToText(profile.isReceiveVipGiftToday) + "}}");
}

void TakeGiftsOf(const std::string& other) {
  User().ChangeByItself([&] { Take(ProfileIn(other), User().profile, User().items); });
}
