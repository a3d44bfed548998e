#include "data/records/whole_save.h"

#include <algorithm>
#include <iterator>
#include <sstream>

#include "core/game_config.h"
#include "core/master_info.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_profile_data.h"
#include "engine/base/device_clock.h"
#include "engine/base/format.h"
#include "engine/platform/store.h"

namespace {
constexpr char kLastPlayed[] = "last_fight", kCopyOwner[] = "copy_owner";  // in the store
constexpr char kIsByPhone[] = "last_fight_by_phone";                       // the server's time wasn't known

// He may have played before the server's time came, and the phone's clock may be wrong.
TimeSpan PhoneIsSlowBy() { return MasterInfo::GetCurrentDateTime() - DeviceNow(); }
std::string Later(const std::string& date, TimeSpan by) {
  const std::optional<DateTime> time = ParseDateTime(date);
  return time ? ToIsoText(*time + by) : "";
}

std::string MemberOf(const std::string& wholeSave, const char* place) {
  return FromText<std::string>(JsonAt(wholeSave, place).value_or("\"\""), "a whole save", Reading::SAVE);
}
}  // namespace

std::string AboutThisSave() {
  return Format(
      "\"version\":{0},\"lastFight\":{1},\"copyOwner\":{2}", GameConfig::Instance()->version,
      ToText(Later(PlayerStore().Text(kLastPlayed), PlayerStore().Int(kIsByPhone) ? PhoneIsSlowBy() : TimeSpan())),
      ToText(PlayerStore().Text(kCopyOwner)));
}

void TakeAbout(const std::string& wholeSave) {
  PlayerStore().Set(kLastPlayed, MemberOf(wholeSave, "/lastFight"));
  PlayerStore().Set(kIsByPhone, 0);
  PlayerStore().Set(kCopyOwner, CopyOwnerIn(wholeSave));
}

bool IsOfNewerGame(const std::string& wholeSave) {
  const std::string version = JsonAt(wholeSave, "/version").value_or("0");
  return FromText<int>(version, "a save's version", Reading::SAVE) > GameConfig::Instance()->version;
}

namespace {
std::set<std::string> Names(const std::string& text) {
  std::istringstream names(text);
  return {std::istream_iterator<std::string>(names), {}};
}

// All victories of the other one, with as many stars. Only stages that lack some are listed.
bool HasAllStars(const std::string& wholeSave, const std::string& other) {
  const auto campaignIn = [](const std::string& save) { return RecordIn<UserCampaignData>(save, "/campaign"); };
  const UserCampaignData own = campaignIn(wholeSave), others = campaignIn(other);
  const auto hasThoseOf = [&](int stage, bool isHard) {
    return own.GetStageStars(stage, isHard) >= others.GetStageStars(stage, isHard);
  };
  const auto hasAll = [&](int lastStage, const IdMap<int>& listed, bool isHard) {
    return hasThoseOf(lastStage, isHard) &&
           std::ranges::all_of(listed, [&](const auto& stage) { return hasThoseOf(stage.first, isHard); });
  };
  return hasAll(others.currentStageId, own.incompletedStages, false) &&
         hasAll(others.currentStageIdHard, own.incompletedStagesHard, true);
}

DateTime DayOf(const std::string& wholeSave) {
  return RecordIn<UserProfileData>(wholeSave, "/profile").lastDayLogin.StartOfDay();
}

DateTime MonthOf(const std::string& wholeSave) {
  const DateTime day = DayOf(wholeSave);
  return DateTime(day.Year(), day.Month(), 1);
}

// A pass that has ended in the month of the other one counts for nothing.
std::string WithoutPastPass(const std::string& wholeSave, const std::string& other) {
  if (MonthOf(wholeSave) >= MonthOf(other)) return wholeSave;
  return MergeJson(wholeSave,
                   R"({"purchases":{"battlePassExp":0,"claimedBattlePassFree":0,"claimedBattlePassPay":0}})");
}
}  // namespace

bool HasAllOfSave(const std::string& wholeSave, const std::string& other) {
  static const MayDiffer kMembers{
      .upwards = Names("items fragments unequipGears exp vipPoints celebratedVipLevel currentStageId "
                       "currentStageIdHard dailyWin dailyPlayed countPlayedGoldFarming countPlayedBossHunting "
                       "lastTimeGetAfkRewards progress dailyEarned level quality highestTeamPower battlePassExp "
                       "battlePassExpToday claimedBattlePassFree claimedBattlePassPay claimedTimes "
                       "highestLevelCampaignBoss"),
      // Of this phone, of the day, of the copies and of ads. What was paid for comes along. For stars see above.
      .freely = Names("settings lastPlayedTeam version lastFight copyOwner isDataReplaced isNewUser givenTutorials "
                      "lastDayLogin dayLoginBefore loginRewardIndex ended dateIndex dungeonDateIndex shopArenaHeroList "
                      "shopDungeonHeroList offerExpiredDates lastTimeBankUpToServer savedDataToday countUncopied "
                      "copyNumber copiesOnTheirWay isAhead paidSince nextCopy paid owed countSkipAdsCampaign "
                      "totalAdsWatched isPassedCurrentStage isPassedCurrentStageHard incompletedStages "
                      "incompletedStagesHard dayGifts playingArenaSeason timeBeginPackageMonthly timeBeginPackageStep "
                      "isTrackedDay3 isTrackedDay7"),
      .never = Names("dungeonTeamHp teamHp")};  // more of them are more heroes who are hurt
  // What the other one has counted for a day, a week or a month that is over would begin anew there, too.
  MayDiffer members = kMembers;
  const DateTime day = DayOf(wholeSave), othersDay = DayOf(other);
  if (day > othersDay)
    members.freely.merge(Names(
        "isShowedRateToday isClaimedLoginRewardToday isReceivePremiumGiftToday isReceiveVipGiftToday countWatchAdsSpin "
        "countWatchAdsOpenChestFreeGems countWatchAdsOpenNormalChest countWatchAdsExchangeGold countExchangeGold2 "
        "countExchangeGold3 isCheckedIn countPlayedBoss claimedRewardBoss dailyWin dailyPlayed daily dailyAd "
        "dailyEarned todayClaimedSubs battlePassExpToday countPlayedGoldFarming countPlayedBossHunting "
        "countPlayedWorldBoss countPlayedArena dailyArenaWins isCheckedArenaRewardDaily countViewAdsFastRecover "
        "lastPlayedTime"));
  if (day.StartOfWeek() > othersDay.StartOfWeek()) members.freely.insert("weekly");
  if (MonthOf(wholeSave) > MonthOf(other))
    members.freely.merge(Names("battlePassExp claimedBattlePassFree claimedBattlePassPay"));
  return HasAllOf(WithoutPastPass(wholeSave, other), other, members) && HasAllStars(wholeSave, other);
}

DateTime LastPlayedIn(const std::string& wholeSave) {
  return ParseDateTime(MemberOf(wholeSave, "/lastFight")).value_or(DateTime());
}
void NotePlaying() {
  PlayerStore().Set(kLastPlayed, ToIsoText(MasterInfo::GetCurrentDateTime()));
  PlayerStore().Set(kIsByPhone, int(!MasterInfo::IsFetchedData()));
}

std::string CopyOwnerIn(const std::string& wholeSave) { return MemberOf(wholeSave, "/copyOwner"); }
std::string CopyOwner() { return PlayerStore().Text(kCopyOwner); }
void NoteCopyOwner(const std::string& socialId) { PlayerStore().Set(kCopyOwner, socialId); }
