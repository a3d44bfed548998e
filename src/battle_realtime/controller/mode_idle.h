// The endless fight behind the home screen: the player's last team, all at one strength, against small waves that come
// in from the right. It goes on only while it can be seen.
#pragma once
#include "battle_realtime/controller/base_mode.h"
#include "engine/base/format.h"
#include "engine/draw/view.h"
#include "engine/effects/emitter.h"

// The ground of that fight, one for each map of the campaign: models/maps/lobby_1 ...
class MapLobby : public Component {
public:
  Ref<BaseCastle> castle;
  Between entry;                 // how high on the ground they come in
  std::vector<EnemyID> enemies;  // who comes
  FIELDS(castle, entry, enemies)
};

class ModeIdle : public BaseMode {
public:
  bool IsOnlyLookedAt() const override { return true; }
  void StartGame() override { Start(Fight()); }
  void OnFrame() override;
  void OnDisable() override { View::camera = {}; }

  // Everybody stands still; game time goes on.
  void Pause() override { SetPaused(true); }
  void Resume() override { SetPaused(false); }

protected:
  void LoadTeam() override;
  void CreateCastle() override;
  void SetLayoutMap() override {}  // it comes with the castle
  std::string TurretModel(int id) const override { return Format("models/battle/idle/turret_{0}", id); }
  std::string HeroModel(const BattleHeroData&) const override { return "models/battle/idle/hero"; }
  void Finish(bool) override {}
  const char* ResultScreen(bool) const override { return ""; }

private:
  Ref<MapLobby> map;

  void SetPaused(bool isPaused);
  Routine Fight();
  bool IsCrowded() const;
  int EnemyLevel() const;
  void SpawnEnemy(EnemyID id, int level);
};
