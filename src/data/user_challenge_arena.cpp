/*
 * Keeps the player's arena play in the save. A match is marked as running when it begins and
 * unmarked when it is completed, so a mark that is still there at login means that the match was
 * left. Such a match costs points on the server, and its mark goes only once the server has
 * answered.
 */
#include <algorithm>

#include "core/debug_custom.h"
#include "core/static_value.h"
#include "data/user_data.h"
#include "startup/master_info.h"
#include "startup/net/db_service.h"

void UserChallengeData::CheckArenaLeague() {
  CheckLeagues(arenaLastLeague, arenaCurrentLeague, isCheckedArenaRewardSeason);
  if (playingArenaSeason.empty()) playingArenaSeason = DBArena::GetCurrentSeasonString();
  isDataChanged = true;
}

void UserChallengeData::PlayArena() {
  isPlayingArena = true;
  // Counted at the start, so a match that is left counts as played too.
  ++countPlayedArenaSeason;
  isDataChanged = true;
}

void UserChallengeData::CompleteArenaMatch(bool isWin) {
  isPlayingArena = false;
  if (isWin) {
    ++dailyArenaWins;
    ++arenaWins;
  }
  isDataChanged = true;
}

void UserChallengeData::SetArenaDailyPlayed(int played) {
  countPlayedArena = played;
  isDataChanged = true;
}

void UserChallengeData::CheckArenaDailyRewards() {
  isCheckedArenaRewardDaily = true;
  isDataChanged = true;
}

void UserChallengeData::CheckArenaSeasonRewards() {
  timeCheckedArenaRewardSeason = MasterInfo::GetCurrentDateTime();
  isCheckedArenaRewardSeason = true;
  arenaLastLeague = arenaCurrentLeague;
  isDataChanged = true;
}

void UserChallengeData::CheckArena() {
  if (!isPlayingArena || !DBService::IsLoginSuccess()) return;
  DebugCustom::Log("Quit last arena match");
  const std::string season = DBArena::GetCurrentSeasonString(), league = GetLeagueString(arenaCurrentLeague);
  // Season, league and countReplaced are copied now, since the answer may come when another save
  // is in place.
  const auto close = [=, save = UserData::countReplaced](bool isSuccess, std::optional<int> point) {
    if (!isSuccess) return;  // the next login asks again
    // Without points there is nothing to take. The result stops at 0: were the decrease 20, 15
    // points would become 0.
    if (point.value_or(0) > 0)
      DBService::Instance()->dbArena.SavePoint(season, league,
                                               std::max(*point - StaticValue::ARENA_POINT_DECREASE_ON_QUIT, 0));
    if (save != UserData::countReplaced) return;  // by now another player's
    UserChallengeData& challenges = GameData::userData.challenges;
    challenges.isPlayingArena = false;
    challenges.isDataChanged = true;
  };
  DBService::Instance()->dbArena.GetPoint(DBService::Instance()->UserId(), season, league, close);
}
