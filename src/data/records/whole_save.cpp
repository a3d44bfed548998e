#include "data/records/whole_save.h"

#include <algorithm>
#include <iterator>
#include <sstream>

#include "core/game_config.h"
#include "core/ids/items.h"
#include "core/ids/offers.h"
#include "core/master_info.h"
#include "data/goods/offer_data.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_challenge_data.h"
#include "data/records/user_mode_maze_data.h"
#include "data/records/user_profile_data.h"
#include "data/static_game_data.h"
#include "data/user_data.h"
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

const std::string kMazePassPoints = Format("z{0}", int(ItemType::MAZE_BATTLE_PASS_POINT));

// A pass that has ended in the month of the other one counts for nothing.
std::string WithoutPastPass(const std::string& wholeSave, const std::string& other) {
  if (MonthOf(wholeSave) >= MonthOf(other)) return wholeSave;
  return MergeJson(wholeSave, R"({"purchases":{"battlePassExp":0,"claimedBattlePassFree":0,"claimedBattlePassPay":0},)"
                              R"("items":{"consumables":{")" +
                                  kMazePassPoints + "\":0}}}");
}

std::string Without(const std::string& names, const std::string& place, const std::string& wholeSave) {
  if (!JsonAt(wholeSave, place)) return wholeSave;
  std::string changes;
  for (const std::string& name : Names(names)) changes += (changes.empty() ? "\"" : ",\"") + name + "\":null";
  changes = "{" + changes + "}";
  for (std::string rest = place; !rest.empty(); rest.resize(rest.rfind('/')))
    changes = "{\"" + rest.substr(rest.rfind('/') + 1) + "\":" + changes + "}";
  return MergeJson(wholeSave, changes);
}

// What that one has of a day, a week, a month or a run that is over in this one would be gone there, too. And where it
// has only begun a new one, there is nothing in it yet.
std::string WithoutPast(std::string other, const std::string& wholeSave) {
  const auto forget = [&](bool isOver, const char* place, const std::string& names) {
    if (isOver) other = Without(names, place, other);
  };
  const DateTime day = DayOf(wholeSave), othersDay = DayOf(other);
  const bool isNewWeek = day.StartOfWeek() > othersDay.StartOfWeek(), isNewMonth = MonthOf(wholeSave) > MonthOf(other);
  std::string offers;
  for (const OfferPackageData& offer : *GameData::staticData.offerPackages)
    if (offer.period == OfferPackageType::DAILY || (offer.period == OfferPackageType::WEEKLY && isNewWeek))
      offers += Format("z{0} ", int(offer.id));
  forget(day > othersDay, "/purchases/purchasedOffers", offers);
  forget(isNewWeek, "/purchases",
         "shopArenaItemBuyCount shopArenaHeroBuyCount shopArenaGearBuyCount shopDungeonItemBuyCount "
         "shopDungeonHeroBuyCount shopGuildItemBuyCount");
  const auto others = RecordIn<UserChallengeData>(other, "/challenges");
  const auto othersMaze = RecordIn<UserModeMazeData>(other, "/maze");
  const auto own = RecordIn<UserChallengeData>(wholeSave, "/challenges");
  // The last season's reward waits in the league in which he has fought, and this one may ask in another.
  const auto paysAll = [isNewWeek](int last, int current, int othersLast, int othersCurrent, bool isOthersPaid) {
    if (isNewWeek) return othersCurrent < 0 || last == othersCurrent;
    return isOthersPaid || (current < 0 ? last : current) == othersLast;
  };
  const bool hasFoughtBoss = others.worldBossBestScore > 0, isOtherWeek = day.StartOfWeek() != othersDay.StartOfWeek();
  forget(isOtherWeek && (isNewWeek || !hasFoughtBoss) &&
             paysAll(own.lastBossLeague, own.currentBossLeague, others.lastBossLeague,
                     hasFoughtBoss ? others.currentBossLeague : -1, others.isCheckedLastSeason),
         "/challenges", "worldBossBestScore worldBossTeamData isCheckedLastSeason lastBossLeague currentBossLeague");
  forget(own.playingArenaSeason != others.playingArenaSeason && (isNewWeek || others.countPlayedArenaSeason == 0) &&
             paysAll(own.arenaLastLeague, own.arenaCurrentLeague, others.arenaLastLeague, others.arenaCurrentLeague,
                     others.isCheckedArenaRewardSeason),
         "/challenges",
         "countPlayedArenaSeason isPlayingArena isCheckedArenaRewardSeason arenaLastLeague arenaCurrentLeague");
  forget(isNewMonth, "/purchases", "shopMazeItemBuyCount");
  forget(isNewMonth, "/maze", "claimedFree claimedPaid");
  forget(isNewMonth, "/items/consumables", kMazePassPoints);

  const auto isOver = [&](const char* index, bool isUntouched) {
    const auto runOf = [&](const std::string& save) {
      return FromText<int>(JsonAt(save, index).value_or("0"), "a whole save", Reading::SAVE);
    };
    return runOf(wholeSave) > runOf(other) || (isUntouched && runOf(wholeSave) < runOf(other));
  };
  const bool isNewDungeon =
      isOver("/challenges/dungeonDateIndex",
             others.dungeonStageIndex == 0 && others.dungeonTeamHp.empty() && others.dungeonBlessings.empty());
  forget(isNewDungeon, "/challenges",
         "dungeonPower dungeonStageIndex isPassedCurDungeonStage dungeonBotTeams dungeonTeamHp dungeonTeamEnergy "
         "dungeonBlessings");
  forget(isNewDungeon, "/items/consumables", Format("z{0}", int(ItemType::DUNGEON_STONE)));
  forget(isOver("/maze/dateIndex", othersMaze.blocks.empty() && othersMaze.floorIndex == 0), "/maze",
         "power floorIndex isRewarded monsterKills items blocks relics teamHp teamEnergy usedPotions");
  return other;
}
}  // namespace

bool HasAllOfSave(const std::string& wholeSave, const std::string& other) {
  static const MayDiffer kMembers{
      .upwards = Names("items fragments unequipGears exp vipPoints celebratedVipLevel currentStageId "
                       "currentStageIdHard dailyWin dailyPlayed countPlayedGoldFarming countPlayedBossHunting "
                       "lastTimeGetAfkRewards progress dailyEarned level quality highestTeamPower battlePassExp "
                       "battlePassExpToday claimedBattlePassFree claimedBattlePassPay claimedTimes "
                       "highestLevelCampaignBoss lastPlayedTime towerFloorPassed upgradedTalents talentPoints mpLevel "
                       "regenMpLevel arenaWins countPlayedArenaSeason dailyArenaWins countPlayedBoss countWatchAdsSpin "
                       "countExchangeGold2 countExchangeGold3 countViewAds totalSummons timeExpiredPremium "
                       "subProgressions purchasedOffers"),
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
        "shopItems shopClaimed"));
  if (day.StartOfWeek() > othersDay.StartOfWeek()) members.freely.insert("weekly");
  if (MonthOf(wholeSave) > MonthOf(other))
    members.freely.merge(Names("battlePassExp claimedBattlePassFree claimedBattlePassPay"));
  return HasAllOf(WithoutPastPass(wholeSave, other), WithoutPast(other, wholeSave), members) &&
         HasAllStars(wholeSave, other);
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
