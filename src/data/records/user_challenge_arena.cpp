#include <algorithm>

#include "core/debug_custom.h"
#include "core/master_info.h"
#include "core/static_value.h"
#include "data/modes/season.h"
#include "data/records/user_challenge_data.h"
#include "data/user_data.h"

void UserChallengeData::CheckArenaLeague() {
  CheckLeagues(arenaLastLeague, arenaCurrentLeague, isCheckedArenaRewardSeason);
  if (playingArenaSeason.empty()) playingArenaSeason = arenaSeasons.KeyAt(MasterInfo::GetCurrentDateTime());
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
