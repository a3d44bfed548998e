#include "data/records/user_challenge_data.h"

#include "core/debug_custom.h"
#include "core/ids/game_mode.h"
#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "core/master_info.h"
#include "core/shown_numbers.h"
#include "data/modes/dungeon_data.h"
#include "data/modes/season.h"
#include "data/modes/world_boss_data.h"
#include "data/profile/vip_data.h"
#include "data/records/item_utils.h"
#include "data/records/user_event_data.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_profile_data.h"
#include "data/user_data.h"

// ---- leagues
int UserChallengeData::CalculateLeague() {
  struct League {
    int number, power, days;
  };
  constexpr League kLeagues[] = {
      {15, 450'000, 80}, {14, 300'000, 60}, {13, 200'000, 40}, {12, 100'000, 20}, {11, 60'000, 0}};
  UserHeroData& heroes = User().heroes;
  heroes.CheckPowerTeamTB();
  const double days = (MasterInfo::GetCurrentDateTime() - User().profile.firstTimeLogin).TotalDays();
  for (const League& league : kLeagues)
    if (heroes.highestTeamPower >= league.power && days >= league.days) return league.number;
  return kLowestLeague;
}

void UserChallengeData::CheckLeagues(int& last, int& current, bool isLastPaid) {
  const int league = CalculateLeague();
  if (current < kLowestLeague) current = league;
  if (last < kLowestLeague) last = league;
  if (isLastPaid) last = current;
}

std::string UserChallengeData::GetLeagueString(int league) { return Format("league-{0}", league); }

std::string UserChallengeData::GetLadderName(int league) {
  return Localize("League {0}", ToRomanNumeral(league - kLowestLeague + 1));
}

// ---- daily challenges and world boss
void UserChallengeData::PlayChallenge(GameMode mode) {
  if (mode == GameMode::FARM_GOLD) PlayGoldFarming();
  if (mode == GameMode::BOSS) PlayBossHunting();
  if (mode == GameMode::WORLD_BOSS) PlayWorldBoss();
}

void UserChallengeData::PlayGoldFarming() {
  if (countPlayedGoldFarming >= VipUtils::GetDailyLimitGoldFarming()) return;
  ++countPlayedGoldFarming;
  BeginRun(GameMode::FARM_GOLD);
}

void UserChallengeData::PlayBossHunting() {
  if (countPlayedBossHunting >= VipUtils::GetDailyLimitBossHunting()) return;
  ++countPlayedBossHunting;
  BeginRun(GameMode::BOSS);
}

bool UserChallengeData::IsWorldBossFree() const { return countPlayedWorldBoss < VipUtils::GetDailyLimitWorldBoss(); }

void UserChallengeData::PlayWorldBoss() {
  constexpr ItemType kTicket = ItemType::TICKET_WORLD_BOSS;
  const bool takesTicket = !IsWorldBossFree() && ItemUtils::GetQuantityHave(kTicket) > 0;
  if (takesTicket) ItemUtils::Consume(kTicket, 1, "play_world_boss");
  ++countPlayedWorldBoss;
  BeginRun(GameMode::WORLD_BOSS, takesTicket);
}

void UserChallengeData::SaveLocalWorldBossHighScore(std::int64_t score, const WorldBossTeamData& team) {
  isDataChanged = true;
  if (score <= worldBossBestScore) return;
  worldBossBestScore = score;
  worldBossTeamData = team;
  worldBossHighestScore = std::max<std::int64_t>(worldBossHighestScore, score);
}

PlayerWorldBossData UserChallengeData::ConvertToPlayerWorldBossData(const std::string& playerId) const {
  const UserProfileData& profile = User().profile;
  PlayerWorldBossData player{.avatarId = profile.avatarId,
                             .frameId = profile.frameId,
                             .nickName = profile.userName,
                             .level = profile.GetAccountLevel(),
                             .vipPoints = profile.vipPoints,
                             .score = worldBossBestScore,
                             .teamData = worldBossTeamData};
  if (!playerId.empty()) player.id = playerId;
  return player;
}

void UserChallengeData::BeginRun(GameMode mode, bool hasTakenTicket) {
  unfinishedRun = {.mode = mode, .hasTakenTicket = hasTakenTicket};
  isDataChanged = true;
}

void UserChallengeData::NoteRun(GameMode mode, std::vector<RewardData> rewards,
                                std::optional<WorldBossScore> bestScore) {
  if (rewards.empty() && unfinishedRun.rewards.empty()) return;
  unfinishedRun.mode = mode;
  unfinishedRun.rewards = std::move(rewards);
  unfinishedRun.bestScore = std::move(bestScore);
  isDataChanged = true;
}

void UserChallengeData::EndRun() {
  isDataChanged |= unfinishedRun.mode != GameMode::IDLE;
  unfinishedRun = {};
}

void UserChallengeData::TakeScore(const WorldBossScore& best) {
  if (best.week == User().events.ended.week) SaveLocalWorldBossHighScore(best.score, best.team);
  worldBossHighestScore = std::max<std::int64_t>(worldBossHighestScore, best.score);
  if (best.report) reports.push_back(*best.report);
  isDataChanged = true;
}

void UserChallengeData::CheckRewardLastSeason() {
  isCheckedLastSeason = true;
  lastBossLeague = currentBossLeague;
  isDataChanged = true;
}

// ---- tower
void UserChallengeData::PassTowerFloor() {
  ++towerFloorPassed;
  isDataChanged = true;
}

// ---- after loading and at new days
void UserChallengeData::ValidateData() {
  constexpr int kHighestLeague = 15;
  for (int* league : {&lastBossLeague, &currentBossLeague, &arenaLastLeague, &arenaCurrentLeague})
    Limit(*league, -1, kHighestLeague);
  CheckLeagues(lastBossLeague, currentBossLeague, isCheckedLastSeason);
  if (worldBossHighestScore < worldBossBestScore) worldBossHighestScore = worldBossBestScore;  // of an older version
  Limit(dungeonStageIndex, 0, DungeonData::TOTAL_STAGES - 1);
}

void UserChallengeData::RefreshNewDay() {
  countPlayedGoldFarming = countPlayedBossHunting = countPlayedWorldBoss = 0;
  countPlayedArena = dailyArenaWins = 0;
  isCheckedArenaRewardDaily = false;
  isDataChanged = true;
}

void UserChallengeData::RefreshNewWeek() {
  DebugCustom::Log("New WORLD BOSS season");
  worldBossBestScore = 0;
  worldBossTeamData.reset();
  lastBossLeague = std::exchange(currentBossLeague, CalculateLeague());
  isCheckedLastSeason = false;
  isDataChanged = true;

  const std::string season = arenaSeasons.KeyAt(MasterInfo::GetCurrentDateTime());  // of two weeks
  if (season == playingArenaSeason) return;
  DebugCustom::Log("New ARENA season");
  playingArenaSeason = season;
  countPlayedArenaSeason = 0;
  isPlayingArena = isCheckedArenaRewardSeason = false;
  // The arena's screen asks for the new one. Who didn't enter has none to be paid for.
  if (arenaCurrentLeague >= kLowestLeague) arenaLastLeague = std::exchange(arenaCurrentLeague, -1);
}
