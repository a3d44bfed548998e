/*
 * Names the arena's leagues for the server and for the screen, and clears the daily counters when
 * a new day begins.
 */
#include "data/modes/dungeon_data.h"
#include "data/user_data.h"
#include "startup/localize_manager.h"
#include "startup/master_info.h"

std::string UserChallengeData::GetLeagueString(int league) { return Format("league-{0}", league); }

std::string UserChallengeData::GetLadderName(int league) {
  constexpr const char* kNumerals[] = {"I", "II", "III", "IV", "V", "VI"};
  return Localize("League") + " " + (league >= 10 && league <= 15 ? kNumerals[league - 10] : "");
}

void UserChallengeData::RefreshNewDay() {
  countPlayedGoldFarming = countPlayedBossHunting = countPlayedWorldBoss = 0;
  countPlayedArena = dailyArenaWins = 0;
  isCheckedArenaRewardDaily = false;
  isDataChanged = true;
  // A run that is still there on a cycle's second day goes on.
  const DateTime today = MasterInfo::GetCurrentDateTime().StartOfDay();
  if (GetDungeonDayStart() == today) ResetDungeon();
}
