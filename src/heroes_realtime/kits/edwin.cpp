// Edwin throws waves of daggers that pierce and let enemies bleed. Some of his ordinary ones do so too.
#include "heroes_realtime/hero_kit.h"

struct AS_EdwinUltimate : BaseActiveSkillData {
  int totalWaves = 0;
  float damageMultiply = 0;  // of each dagger: of what his attacks do in a second
  FIELDS_OF(BaseActiveSkillData, totalWaves, damageMultiply)
};
struct PS_BleedingShot : BaseSkillData {
  float rate = 0;
  FIELDS_OF(BaseSkillData, rate)
};
RECORDS(Edwin, AS_EdwinUltimate, PS_BleedingShot)

namespace {
class HeroEdwin : public BaseHero {
  static constexpr float kBetweenWaves = .15f;

  KitSkill<AS_EdwinUltimate> daggers{*this};
  KitSkill<PS_BleedingShot> sharpDagger{*this};

  void CastSkill() override { Start(ThrowDaggers(skillDestination)); }
  Routine ThrowDaggers(Vec2 point) {
    const Vec2 hand = puppet->PartTip(weapon);  // where the first wave leaves it, whatever he does then
    for (int wave = 0; wave < daggers->totalWaves; ++wave) {
      Shoot(SkillAttack(daggers, daggers->damageMultiply * stats.attackPerSecond),
            {.bullets = 3, .step = 10, .toward = point, .from = hand, .isPiercing = true});
      co_await Seconds(kBetweenWaves);
    }
  }

  void ReleaseNormalAttack() override {
    const bool isSharp = sharpDagger && chance.Roll(sharpDagger->rate);
    AttackData attack = GetNormalAttackData(1);
    if (isSharp) attack.listDamageOverTimeData = sharpDagger.Effects().damageOverTime;
    Shoot(attack, {.isPiercing = isSharp});
  }
};
COMPONENT(HeroEdwin)
}  // namespace
