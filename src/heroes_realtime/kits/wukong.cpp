// Wukong lets his pillar fall on an aimed circle. He throws three spears at once, and his hits may ignore defence.
#include "heroes_realtime/hero_kit.h"

struct SK_Wukong_Active : BaseActiveSkillData {
  float damageMultiply = 3.5f;  // of what his attacks do in a second
  FIELDS_OF(BaseActiveSkillData, damageMultiply)
};
struct SK_Wukong_Passive_1 : BaseSkillData {
  float ratePiercing = 0;
  FIELDS_OF(BaseSkillData, ratePiercing)
};
RECORDS(Wukong, SK_Wukong_Active, SK_Wukong_Passive_1)

namespace {
class HeroWukong : public BaseHero {
  static constexpr float kFallSeconds = .3f, kOuterSpears = .3f;

  KitSkill<SK_Wukong_Active> pillar{*this};
  KitSkill<SK_Wukong_Passive_1> spears{*this};

  void CastSkill() override {
    DropOn(skillDestination, "models/battle/bullets/pillar", kFallSeconds, [this, point = skillDestination] {
      CameraController::Instance()->AddShake(ShakeKind::HEAVY);
      Explode(point, pillar->radius, SkillAttack(pillar, pillar->damageMultiply * stats.attackPerSecond));
    });
  }

  void ReleaseNormalAttack() override {
    if (!spears) return BaseHero::ReleaseNormalAttack();
    ShootThree(GetNormalAttackData(1), GetNormalAttackData(kOuterSpears),
               {.step = 10, .ratePierce = spears->ratePiercing});
  }
};
COMPONENT(HeroWukong)
}  // namespace
