#include <algorithm>
#include <charconv>

#include "core/debug_custom.h"
#include "core/static_value.h"
#include "data/user_data.h"
#include "startup/master_info.h"
#include "startup/platform/db_arena.h"
#include "startup/platform/player_account.h"

void UserChallengeData::CheckArenaLeague() {
  CheckLeagues(arenaLastLeague, arenaCurrentLeague, isCheckedArenaRewardSeason);
  if (playingArenaSeason.empty()) playingArenaSeason = DBArena::GetCurrentSeasonString();
  isDataChanged = true;
}

void UserChallengeData::PlayArena() {
  isPlayingArena = true;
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
  const std::string id = Service<PlayerAccount>().GetID();
  if (!isPlayingArena || id.empty()) return;
  DebugCustom::Log("Quit last arena match");
  const std::string season = DBArena::GetCurrentSeasonString(), league = GetLeagueString(arenaCurrentLeague);
  const auto close = [=, save = UserData::countReplaced](bool isSuccess, const std::string& text) {
    if (!isSuccess) return;  // the next login asks again
    int point = 0;
    const char* end = text.data() + text.size();
    if (std::from_chars(text.data(), end, point).ptr == end && point > 0)
      Service<DBArena>().SavePoint(id, season, league, std::max(point - StaticValue::ARENA_POINT_DECREASE_ON_QUIT, 0));
    if (save != UserData::countReplaced) return;  // by now another player's
    UserChallengeData& challenges = GameData::userData.challenges;
    challenges.isPlayingArena = false;
    challenges.isDataChanged = true;
  };
  Service<DBArena>().GetPoint(id, season, league, close);
}
