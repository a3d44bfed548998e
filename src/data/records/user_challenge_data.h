// Arena, dungeon, tower, world boss and the daily challenges, and the turn-based line-up of each mode.
#pragma once
#include "core/ids/game_mode.h"
#include "core/protected_number.h"
#include "core/saved_id.h"
#include "core/text_or_null.h"
#include "data/modes/dungeon_bot_data.h"
#include "data/modes/player_arena_data.h"
#include "data/modes/server_report.h"
#include "data/modes/world_boss_data.h"
#include "data/records/base_user_data.h"
#include "data/reward.h"

using SavedTeamTB = IdMap<HeroID>;  // by slot, 0 to 5

// A better score against the world boss than any before in its week.
struct WorldBossScore {
  std::int64_t score = 0;
  WorldBossTeamData team;
  DateTime week;                       // its start
  std::optional<ServerReport> report;  // none: he was not logged in
  FIELDS(score, team, week, report)
};

// One of the daily challenges that goes on, with what its end would bring now.
struct UnfinishedRun {
  GameMode mode = GameMode::IDLE;  // none goes on
  bool hasTakenTicket = false;
  std::vector<RewardData> rewards;  // chests are closed
  std::optional<WorldBossScore> bestScore;
  FIELDS(mode, hasTakenTicket, rewards, bestScore)
};

class UserChallengeData : public BaseUserData {
public:
  // ---- leagues: numbers from 10 to 15, by the strongest team and the age of the account
  static int CalculateLeague();
  static std::string GetLeagueString(int league);  // as the server names it
  static std::string GetLadderName(int league);    // as the player reads it: "League IV"
  std::string GetCurrentLeagueStringBoss() const { return GetLeagueString(currentBossLeague); }
  std::string GetLastLeagueStringBoss() const { return GetLeagueString(lastBossLeague); }
  std::string GetCurrentLeagueStringArena() const { return GetLeagueString(arenaCurrentLeague); }
  std::string GetLastLeagueStringArena() const { return GetLeagueString(arenaLastLeague); }

  // ---- daily challenges and world boss
  void PlayChallenge(GameMode mode);  // when the battle begins
  void PlayGoldFarming();
  void PlayBossHunting();
  bool IsWorldBossFree() const;  // the next battle; later ones today take a ticket
  void PlayWorldBoss();
  void NoteRun(GameMode mode, std::vector<RewardData> rewards, std::optional<WorldBossScore> bestScore);  // so far
  void EndRun();
  void SaveLocalWorldBossHighScore(std::int64_t score, const WorldBossTeamData& team);
  PlayerWorldBossData ConvertToPlayerWorldBossData(const std::string& playerId) const;
  void TakeScore(const WorldBossScore& best);  // of a run that was cut short, maybe last week
  void CheckRewardLastSeason();                // it was paid

  // ---- arena
  void CheckArenaLeague();  // before the arena shows
  void PlayArena();
  void CompleteArenaMatch(bool isWin);
  void SetArenaDailyPlayed(int played);  // the server counts them
  void CheckArenaDailyRewards();         // they were paid
  void CheckArenaSeasonRewards();
  std::vector<TurnBasedHeroData> GetLastPlayedArenaTeamData();

  // ---- line-ups
  SavedTeamTB GetSavedTeamTB(GameMode mode);                // known heroes; in dungeon and maze the living
  bool SaveTeamTB(GameMode mode, const SavedTeamTB& team);  // false: it is the same
  void SendBackFirstTeam(GameMode mode);                    // whoever fell since then stands again in a new run

  // ---- dungeon: a run of 45 stages that lasts two days
  static DateTime GetDungeonDayStart();
  static DateTime GetDungeonDayEnd();
  void WinDungeonStage();
  void GoToNextDungeonFloor();
  void BeginDungeonRun();            // of today's cycle
  bool HasConqueredDungeon() const;  // in this run
  void ResetDungeon();
  void SaveDungeonPower(int power);
  void SetDungeonBotTeam(const std::vector<DungeonBotData>& team);
  float GetDungeonHeroHpPercent(int heroId) const;  // 0 to 1
  void SetDungeonHeroHp(int heroId, float percent);
  int GetDungeonHeroEnergy(int heroId) const;  // 0 to 100
  void SetDungeonHeroEnergy(int heroId, int energy);
  int GetPurchasedBlessing(StatsModifierType type) const;
  void PurchaseBlessing(StatsModifierType type, int count);
  void ResetBlessings();
  StatsModifiers GetDungeonBlessingModifiers() const;

  // ---- tower
  void PassTowerFloor();

  void ValidateData() override;
  void RefreshNewDay() override;
  void RefreshNewWeek() override;

  int countPlayedGoldFarming = 0, countPlayedBossHunting = 0, countPlayedWorldBoss = 0;  // today

  UnfinishedRun unfinishedRun;  // settled at home, should the game end before the run does

  ProtectedLong worldBossBestScore;     // this week
  ProtectedLong worldBossHighestScore;  // since the first day
  std::optional<WorldBossTeamData> worldBossTeamData;
  bool isCheckedLastSeason = false;                 // its reward was paid
  int lastBossLeague = -1, currentBossLeague = -1;  // -1: not known yet

  int countPlayedArena = 0, countPlayedArenaSeason = 0, dailyArenaWins = 0;
  bool isPlayingArena = false;
  bool isCheckedArenaRewardDaily = false, isCheckedArenaRewardSeason = false;  // they were paid
  DateTime timeCheckedArenaRewardSeason;
  int arenaLastLeague = -1, arenaCurrentLeague = -1;
  TextOrNull playingArenaSeason;

  IdMap<SavedTeamTB> savedTeamTB;  // by GameMode
  IdMap<SavedTeamTB> firstTeamTB;  // ... with which the run began

  ProtectedInt arenaWins, arenaHighestPoints, countCompleteDungeon;  // since the first day

  int dungeonDateIndex = -1;  // the cycle of two days to which the run belongs; -1: not known yet
  int dungeonPower = 0;       // by which the run's enemies are scaled
  int dungeonStageIndex = 0;
  bool isPassedCurDungeonStage = false;         // only the last one of a floor stays passed
  std::vector<DungeonBotData> dungeonBotTeams;  // the current stage's enemies; none before they are first met
  IdMap<float> dungeonTeamHp;
  OrderedMap<int, int> dungeonTeamEnergy;  // by hero
  OrderedMap<StatsModifierType, int> dungeonBlessings;

  int towerFloorPassed = 0;

  std::vector<ServerReport> reports;  // results that the game server has not confirmed yet, of any mode

  FIELDS(countPlayedGoldFarming, countPlayedBossHunting, countPlayedWorldBoss, worldBossBestScore, worldBossTeamData,
         isCheckedLastSeason, lastBossLeague, currentBossLeague, countPlayedArena, countPlayedArenaSeason,
         dailyArenaWins, isPlayingArena, isCheckedArenaRewardDaily, isCheckedArenaRewardSeason,
         timeCheckedArenaRewardSeason, arenaLastLeague, arenaCurrentLeague, playingArenaSeason, savedTeamTB, arenaWins,
         arenaHighestPoints, countCompleteDungeon, dungeonPower, dungeonStageIndex, isPassedCurDungeonStage,
         dungeonBotTeams, dungeonTeamHp, dungeonTeamEnergy, dungeonBlessings, towerFloorPassed, reports,
         worldBossHighestScore, dungeonDateIndex, firstTeamTB, unfinishedRun)

  // The dungeon's screen plays the way to the next stage once, then clears it.
  static inline bool isWinDungeonRecently = false;

private:
  static constexpr int kLowestLeague = 10;
  void BeginRun(GameMode mode, bool hasTakenTicket = false);
  static void CheckLeagues(int& last, int& current, bool isLastPaid);
};
