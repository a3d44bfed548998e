// Somebody who lives with the real game for months, one day after the other. He finds all by tapping; only growing,
// trading the tokens of the modes, healing and lining up go by the rules alone.
//   class Career : public MonthPlayer {};
//   Begin({.minutes = 10});
//   LiveDay();
#pragma once
#include "core/ids/game_mode.h"
#include "data/reward.h"
#include "whole_game_fixture.h"

class UserHero;
struct MazeBlockData;

class MonthPlayer : public WholeGameTest {
protected:
  struct Habits {
    int minutes = 0;  // a day, in the evening; 0: he comes morning and evening, and plays all that there is
    bool subscribes = false;
    int battlesASitting = 15;  // of the campaign, at most
  };
  struct Tally {
    int won = 0, lost = 0;
    double Share() const { return double(won) / std::max(won + lost, 1); }
  };

  MonthPlayer();
  void Begin(Habits habits);  // with the records as they are now
  void LiveDay();

  int Stage() const;
  bool HasWonCampaign() const;
  std::int64_t Badges() const;        // that he has left
  std::int64_t BadgesEarned() const;  // and spent since

  // Where he got and spent what, the most first; how often he won each floor of tower and maze, and each kind of stage.
  void PrintMoney() const;
  void PrintFloors() const;
  void PrintKindsOfStages() const;

  int day = 0;
  int daysWithoutVictory = 0, stop = 0, longestStop = 0;  // in the campaign; a stop has no victory in between
  int stageOfLongestStop = 0;
  int dayOfFirstDefeat = 0, victoriesBeforeIt = 0;
  int daysWithoutLastChest = 0;          // though all missions were open
  std::map<std::string, Tally> tallies;  // by mode
  std::set<std::string> playedEvents;

private:
  static constexpr int kTeamSize = 6;
  static constexpr char kReset[] = "reset";  // the place of what comes back from somebody who leaves the team
  Habits habits;
  DateTime firstDay;
  double sittingEnds = 0;                               // game time
  std::map<std::pair<std::string, int>, Tally> floors;  // of tower and maze
  std::map<std::string, Tally> kinds;                   // of the campaign's stages, from the fifth map on
  std::map<std::string, std::map<std::string, std::int64_t>> income, spent;  // by item, then by place
  double shareOfFullFarm = 0;  // of the gold that today's farming could have brought

  void PlayEverything();
  void PlayForMinutes();
  bool HasTime(double secondsMore) const;
  void NoteIncome(const std::string& line);
  void PrintDay() const;

  void Open(const std::string& button) { GoHome(), Tap(button); }
  bool TryOpen(const std::string& button) { return GoHome(), TryTap(button); }
  void TapWhileThere(const std::string& widget, int most = 20);

  // ---- growing: month_player_home.cpp
  std::vector<UserHero*> Team();
  void LetGo(const std::vector<UserHero*>& team);
  void Grow();
  int Misses(const RewardData& thing);
  void ChooseFromCard(ItemType card);
  void UseWhatWaitsInTheBag();
  void TradeTokens();
  void ImproveWhatLiesUnused();

  // ---- at home and among others
  void CollectIdleRewards();
  void VisitHome();
  void VisitShop();
  void WishForFragments();
  void DrawTalents();
  void ClaimMissionsAndPass();
  void VisitGuild();
  void PlayEvents();

  // ---- fights: month_player_fights.cpp
  bool Count(const std::string& mode, bool isWon);
  std::string FightOnLane(const std::vector<std::string>& results);
  void PlayCampaign();
  void CountStage(int stage, bool isWon);
  void HuntBosses();
  void FarmGold();
  void LineUpLiving(GameMode mode);
  bool Duel(GameMode mode, const std::string& button, const std::string& won = "ui_win_turn_based",
            const std::string& lost = "ui_lose_turn_based");
  bool Enter(const std::string& banner, int unlockStage);
  void PlayChallenges();
  void LinkAccount();
  void PlayArena();
  void PlayDungeon();

  // ---- the maze
  void PlayMaze();
  void TapTile(const MazeBlockData& tile);
  bool TapTile(const MazeBlockData* tile);
  bool TakeFinds();
  bool HealInMaze();
  bool ThrowItemAt(const MazeBlockData& monster);
};
