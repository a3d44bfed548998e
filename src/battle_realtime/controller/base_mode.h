// What all real-time modes share: they put castle, turret and heroes in their places, hold the battle while the player
// pauses, and end it once. A mode says who attacks, when the battle is won and what it pays.
#pragma once
#include "battle/pausable_battle.h"
#include "battle_realtime/units/castle.h"
#include "data/reward.h"
#include "engine/objects/clock.h"

class BaseEnemy;
struct BattleHeroData;
struct WorldBossScore;

class BaseMode : public PausableBattle {
public:
  Ref<BaseCastle> castle;
  Ref<BaseUnit> turret;               // none when the line-up has no turret
  std::vector<Ref<BaseUnit>> heroes;  // in the line-up's order
  bool isEndMode = false;
  bool isWon = false;
  bool isPause = false;  // for a lesson or an offer: nobody comes and the castle waits, but time goes on

  // What the end of the battle has paid already: the result screen only shows it.
  std::vector<RewardData> rewards;
  int stars = 0;
  int playedTime = 0;     // seconds
  int monsterKilled = 0;  // where it counts, as the score does
  std::int64_t score = 0;
  int chestsWon = 0;         // for the score
  bool isBestScore = false;  // of this week

  std::vector<Ref<BaseUnit>> Allies() const;  // the turret, then the heroes
  std::vector<Ref<BaseUnit>> GetUnitByFactions(FactionType faction) const;
  Ref<BaseUnit> GetHeroBySlotIndex(int slot) const;  // none when nobody stands there

  void Initialize();                                    // everybody on the player's side is there
  virtual bool OffersPowerUp() const { return false; }  // for a video, before it starts
  virtual void StartGame();
  bool HasBegun() const { return timeBeginBattle > 0; }  // the player has answered that offer
  Signal<> bossComes;                                    // told with its wave, of a captain when he comes
  void SetPause(bool isPaused);
  void EndGame(bool isWin);                                                   // later calls do nothing
  virtual float PaidFor(float collectedGold) const { return collectedGold; }  // by a victory
  virtual std::optional<float> TimeLeft() const { return {}; }                // seconds; none where time ends nothing

  // Behind the home screen: it sounds, pays and counts nothing, and nobody wins.
  virtual bool IsOnlyLookedAt() const { return false; }

  // By the player. A battle that has ended can't be paused: its rewards are paid, and their screen must come.
  void Pause() override;
  void Resume() override { Time::scale = 1; }
  void Replay() override;
  void BackToHome() override;

  void OnLateFrame() override;

protected:
  double timeBeginBattle = 0;
  float PlayedSeconds() const { return float((isEndMode ? timeEndBattle : Time::now) - timeBeginBattle); }

  virtual void LoadTeam();      // DynamicValue's playerTeamData
  virtual void CreateCastle();  // with the ground before it
  virtual std::string TurretModel(int id) const;
  virtual std::string HeroModel(const BattleHeroData& hero) const;
  virtual void SetLayoutMap() = 0;
  virtual void Finish(bool isWin) = 0;  // pays and records
  virtual const char* ResultScreen(bool isWin) const = 0;
  virtual std::optional<WorldBossScore> BestScore() const;  // none: an earlier one of this week is better
  virtual bool HoldsEnemiesBehindResult() const { return true; }
  virtual void PauseEnemyAndSpawn(bool isPaused) { SetPause(isPaused); }  // for a lesson

  Object& LayGround(const std::string& map);  // under everything else
  void LayGroundOfCurrentMap();
  void LayGroundOfCampaign();  // of any map that the player has reached

  // One of these, anywhere above the screen; nobody when there are none.
  Ref<BaseEnemy> SpawnOneOf(const std::vector<EnemyID>& kinds, int level);
  static bool IsBattlePassExpLeft();  // today

private:
  Vec2 castlePlace;  // where it stood when the allies took theirs
  double timeEndBattle = 0;
  RoutineId notes = 0;

  Routine NoteEarnings();
  void ForgetEarnings();
  void CreateTurret();
  void CreateHeroes();
  void HoldUnits(bool isHeld);
  void ComeToRest();
};
