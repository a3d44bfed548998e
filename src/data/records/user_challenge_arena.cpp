#include "core/debug_custom.h"
#include "core/ids/profile.h"
#include "core/master_info.h"
#include "core/static_value.h"
#include "data/modes/arena_season_data.h"
#include "data/modes/season.h"
#include "data/records/user_challenge_data.h"
#include "data/records/user_profile_data.h"
#include "data/user_data.h"

void UserChallengeData::CheckArenaLeague() {
  const auto known = [this] { return std::tuple(arenaLastLeague, arenaCurrentLeague, playingArenaSeason); };
  const auto before = known();
  CheckLeagues(arenaLastLeague, arenaCurrentLeague, isCheckedArenaRewardSeason);
  if (playingArenaSeason.empty()) playingArenaSeason = arenaSeasons.KeyAt(MasterInfo::GetCurrentDateTime());
  isDataChanged |= known() != before;  // who only looks has won nothing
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
  isDataChanged |= std::exchange(countPlayedArena, played) != played;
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

std::vector<RewardData> ArenaSeasonData::GetSeasonRewards(int point, int leagueIndex) const {
  constexpr int kLowestLeagueWithFrame = 14;
  const ArenaRankData* rank = point > 0 ? GetRankByPoint(point) : nullptr;
  if (!rank) return {};
  std::vector<RewardData> rewards = rank->GetSeasonRewards(leagueIndex);
  if (leagueIndex >= kLowestLeagueWithFrame && rank->rankId >= ArenaRankID::CHALLENGER &&
      !User().profile.IsAcquiredFrame(int(AvatarFrameId::ARENA_CHALLENGER)))
    rewards.emplace_back(RewardFrameDetail{AvatarFrameId::ARENA_CHALLENGER});
  return rewards;
}
