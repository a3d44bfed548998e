// Marek raises a wall of light across the lane: it hurts and at times stuns all who stand in it. He mends the castle.
#include "heroes_realtime/hero_kit.h"

struct AS_Marek : BaseActiveSkillData {
  float damageMultiply = 0;  // of what his attacks do in a second ...
  float baseDuration = 0;    // ... in so many seconds of wall
  float intervalApplyDamage = .5f;
  float duration = 0;
  FIELDS_OF(BaseActiveSkillData, damageMultiply, baseDuration, intervalApplyDamage, duration)
};
struct PS_Marek_2 : BaseSkillData {
  float bonusHpRegen = 0;
  FIELDS_OF(BaseSkillData, bonusHpRegen)
};
RECORDS(Marek, AS_Marek, PS_Marek_2)

namespace {
class HeroMarek : public BaseHero {
  KitSkill<AS_Marek> wall{*this};
  KitSkill<PS_Marek_2> mending{*this};

  void Active(Vec2 place) override {
    BaseHero::Active(place);
    if (mending) BaseCastle::Instance()->bonusHpRegenPercent += mending->bonusHpRegen;
  }

  void CastSkill() override {
    PlaySfx("sfx_light");
    Start(RaiseWall());
  }

  Routine RaiseWall() {
    const Ref<BaseEffect> light = EffectController::Instance()->SpawnFx("effects/light_wall", {0, skillDestination.y});
    const int hits = CountHits(wall->duration, wall->intervalApplyDamage);
    const float share = wall->damageMultiply / wall->baseDuration * wall->intervalApplyDamage;
    for (int i = 0; i < hits; ++i) {
      HitAll(EnemiesInBand(skillDestination.y, wall->height), SkillAttack(wall, share * stats.attackPerSecond),
             "effects/hit");
      co_await Seconds(wall->intervalApplyDamage);
    }
    light->End();
  }
};
COMPONENT(HeroMarek)
}  // namespace
