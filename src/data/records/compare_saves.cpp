#include "data/records/compare_saves.h"

#include <algorithm>
#include <iterator>
#include <sstream>

#include "core/ids/items.h"
#include "core/ids/offers.h"
#include "data/goods/offer_data.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_challenge_data.h"
#include "data/records/user_mode_maze_data.h"
#include "data/records/user_profile_data.h"
#include "data/records/whole_save.h"
#include "data/static_game_data.h"
#include "data/user_data.h"
#include "engine/base/format.h"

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

DateTime DayOf(const std::string& wholeSave) { return ProfileIn(wholeSave).lastDayLogin.StartOfDay(); }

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
  forget(isNewWeek, "/missions", "weekly");
  forget(isNewMonth, "/purchases", "shopMazeItemBuyCount battlePassExp claimedBattlePassFree claimedBattlePassPay");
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
  // What the other one has counted for a day that is over would begin anew there, too.
  MayDiffer members = kMembers;
  if (DayOf(wholeSave) > DayOf(other))
    members.freely.merge(Names(
        "isShowedRateToday isClaimedLoginRewardToday isReceivePremiumGiftToday isReceiveVipGiftToday countWatchAdsSpin "
        "countWatchAdsOpenChestFreeGems countWatchAdsOpenNormalChest countWatchAdsExchangeGold countExchangeGold2 "
        "countExchangeGold3 isCheckedIn countPlayedBoss claimedRewardBoss dailyWin dailyPlayed daily dailyAd "
        "dailyEarned todayClaimedSubs battlePassExpToday countPlayedGoldFarming countPlayedBossHunting "
        "countPlayedWorldBoss countPlayedArena dailyArenaWins isCheckedArenaRewardDaily countViewAdsFastRecover "
        "shopItems shopClaimed"));
  return HasAllOf(WithoutPastPass(wholeSave, other), WithoutPast(other, wholeSave), members) &&
         HasAllStars(wholeSave, other);
}
