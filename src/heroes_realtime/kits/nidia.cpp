// Nidia looses three arrows that pierce and stun, and shoots faster for a while. Any of her arrows may pierce.
#include "heroes_realtime/hero_kit.h"

struct AS_Nidia : BaseActiveSkillData {
  float damageMultiply = 0;  // of each arrow: of what her attacks do in a second
  FIELDS_OF(BaseActiveSkillData, damageMultiply)
};
struct PS_Nidia_1 : BaseSkillData {
  float ratePierce = 0;
  FIELDS_OF(BaseSkillData, ratePierce)
};
RECORDS(Nidia, AS_Nidia, PS_Nidia_1)

namespace {
class HeroNidia : public BaseHero {
  KitSkill<AS_Nidia> arrows{*this};
  KitSkill<PS_Nidia_1> piercing{*this};

  void CastSkill() override {
    PlaySfx("sfx_power_arrow");
    CameraController::Instance()->AddShake(.1f, .3f);
    Shoot(SkillAttack(arrows, arrows->damageMultiply * stats.attackPerSecond),
          {.model = "models/battle/bullets/power_arrow",
           .bullets = 3,
           .step = 10,
           .toward = skillDestination,
           .isPiercing = true});
    buffController->TakeBuffs(arrows.Effects().buffs);
  }

  void ReleaseNormalAttack() override {
    Shoot(GetNormalAttackData(1), {.isPiercing = piercing && chance.Roll(piercing->ratePierce)});
  }
};
COMPONENT(HeroNidia)
}  // namespace
