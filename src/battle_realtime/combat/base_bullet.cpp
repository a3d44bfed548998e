#include "battle_realtime/combat/base_bullet.h"

#include "battle_realtime/combat/areas.h"
#include "battle_realtime/combat/battle_layer.h"
#include "battle_realtime/controller/game_controller.h"
#include "core/camera_controller.h"
#include "core/facing.h"
#include "core/pooling_controller.h"
#include "engine/ui/widget_sound.h"

COMPONENT(BaseBullet)

namespace {
const bool areLayersKnown = [] {
  LetMeet(BattleLayer::BULLET_ALLY, BattleLayer::BODY_ENEMY);
  LetMeet(BattleLayer::BULLET_ENEMY, BattleLayer::BODY_CASTLE);
  return true;
}();

// What the castle itself sends hits nobody on its way.
BattleLayer LayerFor(const BaseUnit& attacker) {
  if (attacker.object.tag == GameController::TAG_ENEMY) return BattleLayer::BULLET_ENEMY;
  return attacker.object.tag == GameController::TAG_ALLY ? BattleLayer::BULLET_ALLY : BattleLayer::NONE;
}
}  // namespace

BaseBullet& BaseBullet::Fire(const std::string& model, const Shot& shot) {
  auto& bullet = PoolingController::Get<BaseBullet>(model, GameController::Instance()->object);
  bullet.Launch(shot);
  return bullet;
}

void BaseBullet::Launch(const Shot& shot) {
  attack = shot.attack;
  target = shot.target;
  speed = moveSpeed * shot.speedMultiply;
  isPiercing = shot.isPiercing;
  afterHit = shot.afterHit;
  startUnit = shot.startUnit;
  scaleImpact = 1;
  object.layer = LayerFor(*attack.attacker);
  object.angle = shot.target ? AngleFromUp(shot.target->GetCenterBodyPoint() - shot.from) + shot.turn : shot.angle;
  object.SetWorld(shot.from + Vec2{0, yOffset}.Turned(object.angle));
  object.Show();
}

void BaseBullet::OnFrame() {
  Move();
  if (!IsNearScreen(object.World(), outScreenOffset)) object.Hide();
}

void BaseBullet::Move() { object.position += Vec2{0, speed * Time::frame}.Turned(object.angle); }

void BaseBullet::OnEnter(Body& other) {
  BaseUnit& victim = *other.object.FindAbove<BaseUnit>();
  if (&victim == startUnit.Get()) return;
  const bool isOnCastle = object.layer == BattleLayer::BULLET_ENEMY;  // it is wide: the hit shows where it lands
  const Vec2 place = isOnCastle ? object.World() : victim.SeenMiddle();
  Hit(victim);
  if (afterHit) afterHit(*this, victim);
  if (shakeType != CameraShakeType::None && !GameController::IsIdleFight())
    CameraController::Instance()->AddShake(shakeType);
  ShowImpact(place);
  if (!isPiercing) object.Hide();
}

void BaseBullet::ShowImpact(Vec2 place) {
  BaseEffect& effect = EffectController::Instance()->SpawnImpact(impact, place);
  effect.object.scale = effect.object.scale * scaleImpact;
  if (!GameController::IsIdleFight()) PlayWidgetSound(sfxImpact);
}
