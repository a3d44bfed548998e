// The doctor throws flasks: a small one, two big ones, and again. After each wave of them he comes nearer, until he
// stands at the wall and beats it with his own hands.
#include "battle_realtime/bosses/base_boss.h"
#include "battle_realtime/bosses/shrinking_reach.h"

namespace {
constexpr float kBigFlaskDamage = 1.5f, kBlowDamage = 3;

class BossM2 : public BaseBoss {
public:
  void Active(Vec2 spawnPosition) override;

  FIELDS_OF(BaseBoss, bigFlask, reach, sfxThrow, sfxBlow)

protected:
  std::string NextAttackClip() override { return listAnimAttack.at(std::size_t(next)); }
  void ReleaseNormalAttack() override;

private:
  enum Attack { SMALL_FLASK, BIG_FLASK, SECOND_BIG_FLASK, BLOW };  // each has its clip in listAnimAttack

  std::string bigFlask;  // a model
  ShrinkingReach reach;
  std::string sfxThrow = "sfx_throw", sfxBlow = "sfx_boss_slam";

  Attack next = SMALL_FLASK;

  void ThrowFlask();
};
COMPONENT(BossM2)

void BossM2::Active(Vec2 spawnPosition) {
  BaseBoss::Active(spawnPosition);
  reach.Begin(*sensor, stats.attackRange);
  next = SMALL_FLASK;
}

void BossM2::ReleaseNormalAttack() {
  if (next != BLOW) return ThrowFlask();
  HitCastle(kBlowDamage, ShakeKind::MEDIUM);
  PlaySfx(sfxBlow);
}

void BossM2::ThrowFlask() {
  if (next == SMALL_FLASK)
    Shoot(bullet, firePoint);
  else
    Shoot(bigFlask, firePoint, kBigFlaskDamage);
  PlaySfx(sfxThrow);
  next = next == SECOND_BIG_FLASK ? SMALL_FLASK : Attack(next + 1);
  if (reach.CountShot() && reach.IsAtEnd()) next = BLOW;
}
}  // namespace
