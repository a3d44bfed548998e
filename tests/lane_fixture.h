// The game's own castle at the end of a lane, for tests of who attacks it.
//   BaseEnemy& enemy = Spawn(EnemyID::STREET_1_BALANCE, {1, 0});
#pragma once
#include "battle_realtime/controller/game_controller.h"
#include "battle_realtime/units/base_enemy.h"
#include "battle_realtime/units/castle.h"
#include "battle_unit_fixture.h"
#include "core/ids/enemies.h"

class LaneTest : public BattleUnitTest {
protected:
  LaneTest() {
    Object::Instantiate("models/effect_controller");
    Object::Instantiate("models/camera");
    controller = Object::Create("controller").Add<GameController>();
    castle = Object::Instantiate("models/battle/castle").Get<BaseCastle>();
    castle->Init(0);
    castle->Renew();
  }

  BaseEnemy& Spawn(EnemyID kind, Vec2 place, EnemyType type = EnemyType::NORMAL) {
    return BaseEnemy::Spawn(kind, lane, {.place = place, .level = 1, .type = type});
  }

  Object& lane = Object::Create("lane");
  Ref<GameController> controller;
  Ref<BaseCastle> castle;
};
