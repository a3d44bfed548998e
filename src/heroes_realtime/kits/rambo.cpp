// Bracken flies into a rage, in which each shot becomes three. His critical hits break armour.
#include "heroes_realtime/hero_kit.h"

// The skill starts a timed rage with its modifiers, and while IsRaging holds, normal attacks leave
// as three bullets instead of the base class's shot. Critical hits of any type pass the passive's
// debuffs to the victim.
struct AS_RamboCrazy : BaseActiveSkillData {
  float duration = 0;
  FIELDS_OF(BaseActiveSkillData, duration)
};
// Has no numbers of its own; OnOwnHit needs only its debuffs.
struct PS_CritReduceDefense : BaseSkillData {};
RECORDS(Rambo, AS_RamboCrazy, PS_CritReduceDefense)

namespace {
class HeroRambo : public BaseHero {
  static constexpr int kBulletsInRage = 3;

  KitSkill<AS_RamboCrazy> craze{*this};
  KitSkill<PS_CritReduceDefense> armourBreak{*this};

  void CastSkill() override { Rage(craze.Modifiers(), InHalfSeconds(craze->duration), "sfx_rage"); }

  void ReleaseNormalAttack() override {
    if (!IsRaging()) return BaseHero::ReleaseNormalAttack();
    // The share and the bullets fired must use the same count, hence one constant for both.
    Shoot(GetNormalAttackData(ShareOfBullet(kBulletsInRage)),
          {.model = "models/battle/bullets/hot_slug", .bullets = kBulletsInRage, .step = 10, .isQuiet = true});
  }

  void OnOwnHit(const ProcessedAttackData& hit) override {
    if (armourBreak && hit.isCrit) hit.victim->debuffController->TakeDebuffs(armourBreak.Effects().debuffs);
  }
};
COMPONENT(HeroRambo)
}  // namespace
