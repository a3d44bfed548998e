// A scene of real-time battles has one of these. It starts the battle of the mode that is to be played, and knows who
// takes part and what enemies have left behind.
//   for (const Ref<BaseUnit>& enemy : GameController::Instance()->GetEnemies()) enemy->TakeAttack(...);
#pragma once
#include "battle_realtime/combat/base_unit.h"
#include "core/ids/game_mode.h"
#include "core/singleton.h"

class BaseMode;

class GameController : public Singleton<GameController> {
public:
  static constexpr char TAG_ALLY[] = "Player";  // of the turret and the heroes
  static constexpr char TAG_ENEMY[] = "Enemy";

  Ref<BaseMode> mode;  // of this battle

  // Whether it is the fight behind the home screen. DynamicValue's curGameMode may already name the battle to come.
  static bool IsIdleFight();

  float goldCollected = 0, expCollected = 0;  // from beaten enemies; what the rewards count
  float goldDisplay = 0;                      // what has reached the counter on the screen

  // Of all enemies at once: a hero may slow or stop them for a while.
  float enemySpeedTimeScale = 1, enemyFireRateTimeScale = 1;

  // Each gets the next battleId: the castle 0, then the turret and the heroes, enemies as they come. One that comes
  // back is added again.
  void AddUnit(BaseUnit& unit);
  void RemoveUnit(BaseUnit& unit);
  std::vector<Ref<BaseUnit>> GetEnemies() const;  // as they came
  bool IsAnyEnemyAlive() const;

  // Units that are not active stand still in the middle of what they do. So does an enemy who comes meanwhile.
  void SetActiveAllUnits(bool isActive);
  void SetActiveEnemies(bool isActive);
  void SetActiveAllies(bool isActive) { SetActive(TAG_ALLY, isActive); }

  void CollectGold(float value) { goldCollected += std::max(value, 0.f); }
  void CollectExp(float value) { expCollected += std::max(value, 0.f); }

  // Above the upper edge of the screen, anywhere, near the middle of a lane, or right on it.
  Vec2 GetRandomSpawnPosition() const;
  Vec2 GetSpawnPosition(int lane) const;
  Vec2 GetLanePosition(int lane) const;

  FIELDS(modes, lanes)
  void OnCreate() override;
  void OnStart() override;

private:
  OrderedMap<GameMode, std::string> modes;                               // their models
  std::vector<float> lanes{-2.25f, -1.5f, -.75f, 0, .75f, 1.5f, 2.25f};  // x of each, on the road
  std::vector<Ref<BaseUnit>> units;  // as they came, so that a battle runs the same each time
  int nextBattleId = 0;
  bool areEnemiesActive = true;

  void BeginMode();
  void OfferPowerUp();
  void SetActive(std::string_view tag, bool isActive);
};
