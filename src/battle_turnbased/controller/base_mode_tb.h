// What all turn-based modes share. Two teams of six stand in a ring; in each round every unit has one turn, the fastest
// first, until one side has nobody left. Late rounds are ever deadlier, and after the last one the player has lost.
// The dead keep their turns, which end at once. A mode says where it is fought, and what the end is worth.
//   for (const Ref<BaseUnitTB>& enemy : mode->GetAliveHeroes(!isTeamA)) ...
#pragma once
#include "battle/pausable_battle.h"
#include "battle_turnbased/combat/base_unit_tb.h"
#include "battle_turnbased/combat/unit_choice_tb.h"
#include "battle_turnbased/controller/base_map_tb.h"
#include "battle_turnbased/relics/relic_controller.h"

class BaseModeTB : public PausableBattle {
public:
  Ref<BaseMapTB> map;
  UnitsTB unitTeamA, unitTeamB;  // by their places; the dead stay
  RelicController relic{*this};
  bool isEndGame = false;
  int roundIndex = -1;  // from 0
  struct {
    Ref<BaseUnitTB> hero;
    int round = 0;  // from 0
  } firstLoss;      // of the player's; none yet

  void Initialize();  // DynamicValue's teams take their places
  void StartGame();
  void EndGame(bool isTeamAWin);  // later calls do nothing

  // ---- who is there. The living stand in the order of their places; lists may be changed.
  Ref<BaseUnitTB> GetHeroByBattleId(int battleId) const;  // none, and an error in the log. Not used yet
  UnitsTB GetAllHeroes() const;                           // the dead too
  UnitsTB GetAliveHeroes(bool isTeamA) const;
  UnitsTB GetAliveHeroes() const { return Alive(GetAllHeroes()); }
  UnitsTB GetRandomAliveHeroes(bool isTeamA, int count) const;  // fewer when fewer live
  UnitsTB GetAliveFrontlineHeroes(bool isTeamA) const;
  UnitsTB GetAliveBacklineHeroes(bool isTeamA) const;

  // ---- what a mode adds to each unit
  virtual StatsModifiers GetModifiers(const BaseUnitTB& unit) const;  // of its team, relics and the late rounds
  virtual int GetBeginningEnergy(const BaseUnitTB&) const { return 50; }

  // ---- told by units: all others hear of it
  void OnHeroTakeDamage(const ProcessedAttackDataTB& hit);
  void OnHeroDie(const ProcessedAttackDataTB& hit);
  void OnHeroUseUltimate(BaseUnitTB& caster);

  // The field darkens around whoever casts; none: it is light again.
  void SetFocusCharacter(const Ref<BaseUnitTB>& unit);
  Ref<BaseUnitTB> Focus() const { return focus; }
  const BaseUnitTB* Actor() const;  // whose turn it is; null between two turns
  bool IsActing(const BaseUnitTB& unit) const { return Actor() == &unit; }

  virtual int Rounds() const { return 30; }  // after the last of them it is over
  virtual std::string TellRounds() const;    // for players

  // ---- by the player
  void ReloadGameSpeed();
  void Pause() override;
  void Resume() override { ReloadGameSpeed(); }
  bool MayReplay() const override { return MayLeave(); }
  void Replay() override;
  void BackToHome() override;

  FIELDS(mapModel)

protected:
  std::string mapModel = "models/duel/map_ring";

  virtual void LoadTeams() {}   // a mode may put its own into DynamicValue
  virtual void CreateHeroes();  // both teams
  void CreateTeam(const TeamDataTB& team, bool isTeamA);
  void AddUnit(BaseUnitTB& unit, const SlotDataTB& slot, bool isTeamA);  // of a model that stands below this mode

  virtual std::optional<RelicBattleData> GetRelicBattleData() const { return {}; }  // of the player

  bool IsMaxTurn() const { return roundIndex + 1 >= Rounds(); }
  virtual void CheckTurnDeathMatch();            // makes late rounds deadlier
  virtual void SaveData(bool /*isTeamAWin*/) {}  // pays, records, opens the result

private:
  UnitsTB sortedHeroBySpeed;  // this round's turns
  std::size_t heroIndex = 0;  // whose turn it is
  bool isActing = false;
  int countDeathMatchBuffs = 0;
  StatsModifiers modifiersTeamA, modifiersTeamB;
  Ref<BaseUnitTB> focus;

  Routine Fight();
  void BeginNewRound();
  UnitsTB LastMadeFirst() const;
  Routine PlayTurn(Ref<BaseUnitTB> unit);
  Routine Act(Ref<BaseUnitTB> unit);
  void CheckAliveHeroes();
};
