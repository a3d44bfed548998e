// The doctor throws flasks, the war elephant's rider shoots. After each wave of that they come nearer, until they stand
// at the wall and beat it themselves.
#include "battle_realtime/bosses/base_boss.h"
#include "battle_realtime/bosses/shrinking_reach.h"

namespace {
class NearingBoss : public BaseBoss {
public:
  void OnCreate() override;
  void Active(Vec2 spawnPosition) override;

  FIELDS_OF(BaseBoss, shots, animBlow, reach, sfxShot)

protected:
  std::string NextAttackClip() override { return reach.IsAtEnd() ? animBlow : shots.at(next).clip; }
  void ReleaseNormalAttack() override;

private:
  struct Shot {
    std::string clip, bullet;
    float damage = 1;
    FIELDS(clip, bullet, damage)
  };
  std::vector<Shot> shots;  // by turns
  std::string animBlow;
  ShrinkingReach reach;
  std::string sfxShot = "sfx_throw";

  std::size_t next = 0;  // of its shots
};
COMPONENT(NearingBoss)

void NearingBoss::OnCreate() {
  listAnimAttack = {animBlow};
  for (const Shot& shot : shots) listAnimAttack.push_back(shot.clip);
}

void NearingBoss::Active(Vec2 spawnPosition) {
  BaseBoss::Active(spawnPosition);
  reach.Begin(*sensor, stats.attackRange);
  next = 0;
}

void NearingBoss::ReleaseNormalAttack() {
  if (reach.IsAtEnd()) return Slam();
  const Shot& shot = shots.at(next);
  Fire(shot.bullet, firePoint, shot.damage);
  PlaySfx(sfxShot);
  next = (next + 1) % shots.size();
  reach.CountShot();
}
}  // namespace
