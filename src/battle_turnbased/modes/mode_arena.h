// A battle for points against another player's stored team. It can't be left. Afterwards both players' points are
// asked for again, since others may have fought them meanwhile; then the server is told.
#pragma once
#include "battle_turnbased/controller/base_mode_tb.h"
#include "core/ids.h"
#include "data/rules/arena_match.h"

class ModeArena : public BaseModeTB {
public:
  // For developers: the teams and relics of models/duel/mode_arena fight, for nothing. The home screen switches it off.
  static inline bool isTestMode = false;

  FIELDS_OF(BaseModeTB, heroTeamA, heroTeamB, relics, isGetAllRelics)

private:
  std::vector<SlotDataTB> heroTeamA, heroTeamB;
  std::vector<RelicID> relics;
  bool isGetAllRelics = false;

  std::string season, league;  // in which the battle began: the season may end before it does
  int countOfSeason = 0;       // battles, with this one
  std::int64_t endTime = 0;    // Unix milliseconds
  int myPoint = 0, opponentPoint = 0;
  bool isWin = false, isReckoned = false;
  std::vector<RewardData> rewards;

  bool MayLeave() const override { return isTestMode; }
  void BackToHome() override;
  void LoadTeams() override;
  std::optional<RelicBattleData> GetRelicBattleData() const override;

  void SaveData(bool isTeamAWin) override;
  void AskForPoint(const std::string& playerId, int ModeArena::* point, const Action& then);
  ArenaMatch Match() const;  // by the points that are known so far
  void CalculatePointAndShowPopupResult();
  void Report(const ArenaMatch& match) const;
};
