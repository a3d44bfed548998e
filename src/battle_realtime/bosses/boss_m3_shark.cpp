// The mother shark spits at the castle. After some shots she calls her children: one comes up on each lane, and all of
// them rush at the wall.
#include "battle_realtime/bosses/flying_boss.h"
#include "battle_realtime/controller/game_controller.h"
#include "core/camera_controller.h"
#include "core/effects/effect_controller.h"
#include "core/ids/enemies.h"

namespace {
constexpr int kLanes = 7;
constexpr int kMoreLevels = 30;  // the children's, on top of hers

class BossMap3Shark : public FlyingBoss {
public:
  FIELDS_OF(FlyingBoss, animCall, eventCall, fxCall, sfxCallMinion, child)

protected:
  void BeginSpecial() override { clips->Play(animCall, {.loop = false}); }
  void OnAnimationEventExecute(const ClipMark& mark) override;
  void OnAttackDone(const std::string& clip) override;

private:
  std::string animCall = "call", eventCall = "call";
  std::string fxCall = "effects/splash", sfxCallMinion = "sfx_splash";
  EnemyID child = EnemyID::PIRATE_29_FAST;

  void CallChildren();
};
COMPONENT(BossMap3Shark)

void BossMap3Shark::OnAnimationEventExecute(const ClipMark& mark) {
  FlyingBoss::OnAnimationEventExecute(mark);
  if (mark.name == eventCall) CallChildren();
}

void BossMap3Shark::CallChildren() {
  PlaySfx(sfxCallMinion);
  EffectController::Instance()->SpawnFx(fxCall, GetCenterBodyPoint());
  CameraController::Instance()->AddShake(CameraShakeType::Heavy);
  for (int lane = 0; lane < kLanes; ++lane) {
    const Vec2 place{GameController::Instance()->GetSpawnPosition(lane).x, object.World().y};
    Spawn(child, *object.Parent(), {.place = place, .level = level + kMoreLevels});
  }
}

void BossMap3Shark::OnAttackDone(const std::string& clip) {
  FlyingBoss::OnAttackDone(clip);
  if (clip == animCall) FlyOn();
}
}  // namespace
