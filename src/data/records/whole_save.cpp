#include "data/records/whole_save.h"

#include <iterator>
#include <sstream>

#include "core/game_config.h"
#include "core/master_info.h"
#include "engine/base/format.h"
#include "engine/platform/store.h"

namespace {
constexpr char kLastPlayed[] = "last_fight", kCopyOwner[] = "copy_owner";  // in the store

std::string MemberOf(const std::string& wholeSave, const char* place) {
  return FromText<std::string>(JsonAt(wholeSave, place).value_or("\"\""), "a whole save", Reading::SAVE);
}
}  // namespace

std::string AboutThisSave() {
  return Format("\"version\":{0},\"lastFight\":{1},\"copyOwner\":{2}", GameConfig::Instance()->version,
                ToText(PlayerStore().Text(kLastPlayed)), ToText(PlayerStore().Text(kCopyOwner)));
}

void TakeAbout(const std::string& wholeSave) {
  PlayerStore().Set(kLastPlayed, MemberOf(wholeSave, "/lastFight"));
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
}  // namespace

bool HasAllOfSave(const std::string& wholeSave, const std::string& other) {
  static const MayDiffer kMembers{
      .upwards = Names("items fragments unequipGears exp vipPoints celebratedVipLevel currentStageId "
                       "currentStageIdHard dailyWin dailyPlayed countPlayedGoldFarming countPlayedBossHunting "
                       "lastTimeGetAfkRewards progress dailyEarned level quality highestTeamPower"),
      // Of this phone, of the day and of the copies. What was paid for comes along.
      .freely = Names("settings lastPlayedTeam version lastFight copyOwner isDataReplaced isNewUser givenTutorials "
                      "lastDayLogin dayLoginBefore loginRewardIndex ended dateIndex dungeonDateIndex shopArenaHeroList "
                      "shopDungeonHeroList offerExpiredDates lastTimeBankUpToServer savedDataToday countUncopied "
                      "copyNumber copiesOnTheirWay isAhead paidSince nextCopy paid owed"),
      // More of them are fewer stars, and more heroes who are hurt.
      .never = Names("incompletedStages incompletedStagesHard dungeonTeamHp teamHp")};
  return HasAllOf(wholeSave, other, kMembers);
}

DateTime LastPlayedIn(const std::string& wholeSave) {
  return ParseDateTime(MemberOf(wholeSave, "/lastFight")).value_or(DateTime());
}
void NotePlaying() { PlayerStore().Set(kLastPlayed, ToIsoText(MasterInfo::GetCurrentDateTime())); }

std::string CopyOwnerIn(const std::string& wholeSave) { return MemberOf(wholeSave, "/copyOwner"); }
std::string CopyOwner() { return PlayerStore().Text(kCopyOwner); }
void NoteCopyOwner(const std::string& socialId) { PlayerStore().Set(kCopyOwner, socialId); }
