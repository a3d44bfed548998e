// The saucer shoots from wherever it flies. After some small shots it gathers its light for a big one.
#include "battle_realtime/bosses/flying_boss.h"

namespace {
constexpr float kBigShotDamage = 3;

class BossM2SpaceShip : public FlyingBoss {
public:
  FIELDS_OF(FlyingBoss, animBigShot, eventBigShot, bigShot, sfxGather, sfxBigShot)

protected:
  void BeginSpecial() override;
  void OnAnimationEventExecute(const ClipMark& mark) override;
  void OnAttackDone(const std::string& clip) override;

private:
  std::string animBigShot = "beam", eventBigShot = "beam";
  std::string bigShot;  // a model
  std::string sfxGather = "sfx_ship_gather", sfxBigShot = "sfx_ship_beam";
};
COMPONENT(BossM2SpaceShip)

void BossM2SpaceShip::BeginSpecial() {
  clips->Play(animBigShot, {.loop = false});
  PlaySfx(sfxGather);
}

void BossM2SpaceShip::OnAnimationEventExecute(const ClipMark& mark) {
  FlyingBoss::OnAnimationEventExecute(mark);
  if (mark.name != eventBigShot) return;
  Shoot(bigShot, firePoint, kBigShotDamage);
  PlaySfx(sfxBigShot);
}

void BossM2SpaceShip::OnAttackDone(const std::string& clip) {
  FlyingBoss::OnAttackDone(clip);
  if (clip == animBigShot) FlyOn();
}
}  // namespace
