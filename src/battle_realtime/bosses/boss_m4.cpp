// The soldiers' machines have a big gun and come nearer after each salvo. Once they are near enough their small gun
// joins in. The tank's gunner takes either of them before that, too, as he likes.
#include "battle_realtime/bosses/base_boss.h"
#include "battle_realtime/bosses/shrinking_reach.h"

namespace {
constexpr float kMachineGunDamage = 1, kFireBombDamage = 1.5f;  // in hits
constexpr float kSmallGunDelay = .1f;                           // seconds after the attack that it joins

class BossM4 : public BaseBoss {
public:
  void Active(Vec2 spawnPosition) override;

  FIELDS_OF(BaseBoss, reach, smallShot, smallGun, eventMachineGun, eventSmallGun, animSmallGun)

protected:
  std::string NextAttackClip() override;
  void OnAnimationEventExecute(const ClipMark& mark) override;
  void OnAttackDone(const std::string& clip) override;

private:
  ShrinkingReach reach;
  std::string smallShot;  // a model
  PartName smallGun;
  std::string eventMachineGun = "machine_gun", eventSmallGun = "small_gun";
  std::string animSmallGun = "small_gun";  // plays beside the other attacks

  bool isFirstShot = true;
};
COMPONENT(BossM4)

void BossM4::Active(Vec2 spawnPosition) {
  BaseBoss::Active(spawnPosition);
  reach.Begin(*sensor, stats.attackRange);
  isFirstShot = true;
}

std::string BossM4::NextAttackClip() {
  if (reach.IsAtEnd())
    After(kSmallGunDelay, [this] {
      if (!IsDead()) clips->Play(animSmallGun, {.track = 1, .loop = false});
    });
  return std::exchange(isFirstShot, false) ? listAnimAttack.front() : BaseBoss::NextAttackClip();
}

void BossM4::OnAnimationEventExecute(const ClipMark& mark) {
  BaseBoss::OnAnimationEventExecute(mark);
  if (mark.name != eventMachineGun && mark.name != eventSmallGun) return;
  Fire(smallShot, smallGun, mark.name == eventSmallGun ? kFireBombDamage : kMachineGunDamage);
  PlaySfxAttack();
}

void BossM4::OnAttackDone(const std::string& clip) {
  BaseBoss::OnAttackDone(clip);
  if (IsAttack(clip)) reach.CountShot();
}
}  // namespace
