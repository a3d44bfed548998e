#include "data/records/day_gifts.h"

#include <algorithm>

#include "data/records/user_challenge_data.h"
#include "data/records/user_item_data.h"
#include "data/records/user_profile_data.h"
#include "data/records/user_purchase_data.h"
#include "data/records/whole_save.h"
#include "data/user_data.h"

namespace {
// He may also have begun a game of its own on each phone.
bool IsOfOneGame(const UserProfileData& save, const UserProfileData& other) {
  return std::ranges::any_of(save.grownFrom,
                             [&](std::int64_t copy) { return std::ranges::count(other.grownFrom, copy) > 0; });
}

// An older version noted none, see ValidateTime, which waits for the server's time.
void BeginNotes(UserProfileData& save) {
  if (save.dayGifts.empty()) save.NoteGifts({save.lastDayLogin});
}

void Take(const UserProfileData& other, UserProfileData& profile, UserItemData& items) {
  BeginNotes(profile);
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
  User().ChangeByItself([&] {
    UserProfileData& profile = User().profile;
    UserItemData& items = User().items;
    UserProfileData others = ProfileIn(other);
    BeginNotes(others);
    Take(others, profile, items);

    // An older version named no gifts. Those of days that only the other phone has begun with it are what that one has
    // more of, if nothing was won since both were the same copy.
    const bool hasMoreDays = others.dayGifts.front().day > profile.dayGifts.front().day;
    const bool isSameCopy = IsOfOneGame(others, profile) && others.grownFrom.back() == profile.grownFrom.back();
    // A battle that was cut short is paid at home, on each phone, and so is a pass that has ended. That comes first, or
    // it would be paid twice.
    const bool isPaymentDue =
        User().challenges.unfinishedRun.mode != GameMode::IDLE || !User().purchases.owedOfPasses.empty();
    if (!hasMoreDays || !isSameCopy || profile.isAhead || isPaymentDue) return;
    auto othersItems = RecordIn<UserItemData>(other, "/items");
    Take(profile, others, othersItems);
    profile.dayGifts = others.dayGifts;
    items.gold = std::max<std::int64_t>(items.gold, othersItems.gold);
    items.gem = std::max<int>(items.gem, othersItems.gem);
    profile.isDataChanged = items.isDataChanged = true;
  });
}
