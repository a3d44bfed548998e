// What the profile does with the server's clock: login days, memberships and the copy on the server.
#include <random>

#include "core/debug_custom.h"
#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "core/master_info.h"
#include "core/services/analytics.h"
#include "core/static_value.h"
#include "data/profile/account_level.h"
#include "data/profile/premium.h"
#include "data/profile/vip_data.h"
#include "data/records/item_utils.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_item_data.h"
#include "data/records/user_profile_data.h"
#include "data/user_data.h"

namespace {
constexpr int kCalendarDays = 30, kOfferDays = 8;
constexpr int kMostCalendars = 1200;  // a hundred years

DateTime Now() { return MasterInfo::GetCurrentDateTime(); }
DateTime Today() { return Now().StartOfDay(); }
int DaysBetween(DateTime first, DateTime last) { return (last.StartOfDay() - first.StartOfDay()).Days(); }

// Old saves hold this date without a zone, so it may be some hours off.
bool IsUnset(DateTime date) { return date <= StaticValue::defaultDate.AddDays(1); }
}  // namespace

// ---- after loading, and when the server's time comes later
void UserProfileData::ValidateData() {
  if (MasterInfo::IsFetchedData() && (IsUnset(firstTimeLogin) || firstTimeLogin > Now()))
    Correct(firstTimeLogin, Now());
  Limit(exp, 0, GameData::staticData.accountLevels->MaxExp());
  Limit(loginRewardIndex, 0, kCalendarDays - 1);
  Limit(countClaimed8DayPaid, 0, kOfferDays);
  Limit(loginRewardMonthIndex, -1, kMostCalendars);
  if (loginRewardMonthIndex < 0)
    Correct(loginRewardMonthIndex, std::max(0, DaysBetween(firstTimeLogin, lastDayLogin) / kCalendarDays));
  if (celebratedVipLevel < 0) Correct(celebratedVipLevel, VipUtils::GetVipByPoint(vipPoints));
  if (MasterInfo::IsFetchedData()) ValidateTime();
  DebugCustom::LogFormat("firstTime={0} | lastDay={1} | now={2}", ToIsoText(firstTimeLogin), ToIsoText(lastDayLogin),
                         ToIsoText(Now()));
}

void UserProfileData::ValidateTime() {
  DebugCustom::Log("ValidateTime");
  const DateTime now = Now();
  if (lastDayLogin > now) Correct(lastDayLogin, Today());
  if (IsUnset(lastDayLogin))  // a new player begins a week and a month as well
    Correct(lastDayLogin, isClaimedLoginRewardToday ? Today() : now.AddDays(-31));
  if (lastTimeBankUpToServer > now)
    Correct(lastTimeBankUpToServer, now - TimeSpan::OfSeconds(GameData::intervalBackup));
  // An older version noted none: all until its last day count as had, or they would come a second time.
  if (dayGifts.empty() || dayGifts.front().day > now) Correct(dayGifts, {DayGifts{lastDayLogin}});
  if (claimed8DayLoginFree.size() >= kOfferDays && IsUnset(timeDeactiveLogin8Day))
    Correct(timeDeactiveLogin8Day, Today().AddDays(2));
}

// ---- a new day
void UserProfileData::RefreshNewDay() {
  isDataChanged = true;
  savedDataToday = false;
  dayLoginBefore = std::exchange(lastDayLogin, Today());
  isShowedRateToday = false;
  countWatchAdsSpin = countWatchAdsOpenChestFreeGems = countWatchAdsOpenNormalChest = 0;
  countWatchAdsExchangeGold = countExchangeGold2 = countExchangeGold3 = 0;
  if (std::exchange(isClaimedLoginRewardToday, false) && ++loginRewardIndex == kCalendarDays) {
    loginRewardIndex = 0;
    ++loginRewardMonthIndex;
  }
  ReceiveGiftsOfDay();
  TrackLogin();
}

void UserProfileData::ReceiveGiftsOfDay() {
  isReceivePremiumGiftToday = HasGiftsOf(lastDayLogin, true);  // they came along from another phone
  isReceiveVipGiftToday = HasGiftsOf(lastDayLogin, false);
  ReceivePremiumDailyGifts(false);
  ReceiveVipDailyGifts(false);
}

void UserProfileData::BringGifts(const std::vector<RewardData>& rewards, bool isOfMember, bool showRewards) {
  const UserItemData& items = User().items;
  const std::int64_t gold = items.gold;
  const int gems = items.gem;
  ItemUtils::Receive(rewards, isOfMember ? "premium_daily" : "vip_daily", {.showPopup = showRewards});
  NoteGifts({lastDayLogin, int(items.gold - gold), items.gem - gems, isOfMember});
}

void UserProfileData::NoteGifts(const DayGifts& gifts) {
  constexpr std::size_t kMost = 120;  // two months
  dayGifts.push_back(gifts);
  std::ranges::sort(dayGifts, {}, &DayGifts::day);
  if (dayGifts.size() > kMost) dayGifts.erase(dayGifts.begin());
  isDataChanged = true;
}
bool UserProfileData::HasGiftsOf(DateTime day, bool isOfMember) const {
  const bool isOlder = !dayGifts.empty() && day <= dayGifts.front().day;
  return isOlder || std::ranges::any_of(dayGifts, [&](const DayGifts& gifts) {
           return gifts.day == day && gifts.isOfMember == isOfMember;
         });
}

void UserProfileData::TrackLogin() {
  const auto track = [days = DaysBetween(firstTimeLogin, lastDayLogin)](int day, bool& isTracked) {
    if (days < day || std::exchange(isTracked, true)) return;
    Service<Analytics>().ReportEvent(Format("Login day {0}", day));
  };
  track(3, isTrackedDay3);
  track(7, isTrackedDay7);
}

// ---- login calendars
void UserProfileData::ClaimLoginReward() {
  isClaimedLoginRewardToday = true;
  isDataChanged = true;
}

bool UserProfileData::Is8DayLoginAvailable() const {
  constexpr int kFromStage = 110;
  if (!MasterInfo::IsFetchedData() || User().campaign.currentStageId < kFromStage) return false;
  if (claimed8DayLoginFree.size() < kOfferDays) return true;
  return countClaimed8DayPaid < kOfferDays && Now() < timeDeactiveLogin8Day;
}

bool UserProfileData::IsNotify8DayLoginFree() const {
  if (!MasterInfo::IsFetchedData()) return false;
  for (int day = 0; day < kOfferDays; ++day)
    if (std::count(claimed8DayLoginFree.begin(), claimed8DayLoginFree.end(), day) == 0)
      return Now() >= firstTimeLogin.StartOfDay().AddDays(day);
  return false;
}

void UserProfileData::Claim8DayLoginFree(int dayIndex) {
  if (AddOnce(claimed8DayLoginFree, dayIndex) && claimed8DayLoginFree.size() >= kOfferDays)
    timeDeactiveLogin8Day = Today().AddDays(2);
}

void UserProfileData::Claim8DayLoginPaid() {
  if (countClaimed8DayPaid >= kOfferDays) return;
  ++countClaimed8DayPaid;
  isDataChanged = true;
}

// ---- premium membership
// Without the server's time it lasts as on the last day that has begun: the device's clock neither ends nor prolongs
// it.
TimeSpan UserProfileData::GetPremiumTimeLeft() const {
  const DateTime known = MasterInfo::IsFetchedData() ? Now() : lastDayLogin;
  return std::max(timeExpiredPremium - known, TimeSpan());
}

void UserProfileData::PurchasePremiumMember(int days) {
  timeExpiredPremium = std::max(Now(), timeExpiredPremium).AddDays(days);
  isDataChanged = true;
  for (const auto& [length, points] : {std::pair(7, 680), {30, 1880}, {90, 3680}})
    if (days == length) Receive(ItemType::VIP_POINT, points);
}

void UserProfileData::ReceivePremiumDailyGifts(bool showRewards) {
  if (!IsPremiumMember() || isReceivePremiumGiftToday) return;
  isReceivePremiumGiftToday = true;
  isDataChanged = true;
  BringGifts({{ItemType::GOLD, PremiumUtils::GOLD_PER_DAY}, {ItemType::GEM, PremiumUtils::GEMS_PER_DAY}}, true,
             showRewards);
}

// ---- the copy on the server
bool UserProfileData::NoteWon() {
  const bool isKnown = isAhead && isNextOfRun && paidSince == 0;
  paidSince = 0;
  isAhead = true;
  if (!isNextOfRun) NumberNextCopy();
  return !isKnown;
}

bool UserProfileData::NotePaid() {
  const bool isCopied = !isAhead && !grownFrom.empty();
  const std::int64_t withAll = isCopied ? grownFrom.back() : isNextOfRun ? 0 : nextCopy;
  const std::int64_t since = paidSince != 0 ? paidSince : withAll;
  const bool isNews = NoteWon();
  paidSince = since;
  return isNews || since != 0;
}

void UserProfileData::NumberNextCopy() {
  nextCopy = std::random_device()();
  isNextOfRun = true;
}

void UserProfileData::SaveTimeBackUpToServer() {
  lastTimeBankUpToServer = Now();
  isDataChanged = true;
}

void UserProfileData::SaveDataToServer() {
  savedDataToday = true;
  isDataChanged = true;
}

std::string UserProfileData::GetNoteBackup() const {
  if (IsUnset(lastTimeBankUpToServer)) return Localize("We have not synced your data to the server yet.");
  const TimeSpan since = Now() - lastTimeBankUpToServer;
  if (since >= TimeSpan::OfHours(1)) return Localize("Last time backed up data: {0}h ago", int(since.TotalHours()));
  return Localize("Last time backed up data: {0}m ago", std::max(1, int(since.TotalMinutes())));
}
