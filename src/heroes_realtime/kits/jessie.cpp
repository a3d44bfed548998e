// Jessie sends rows of glaives up the lane: they pierce, slow, and let enemies bleed. Her ordinary ones come several at
// once.
#include "heroes_realtime/hero_kit.h"

struct SK_Jessie_Active : BaseActiveSkillData {
  int waves = 3;
  float damagePerGlaive = 0;  // of what her attacks do in a second
  FIELDS_OF(BaseActiveSkillData, waves, damagePerGlaive)
};
struct SK_Jessie_Passive_1 : BaseSkillData {
  int bullets = 1;
  float piercingRate = 0;
  FIELDS_OF(BaseSkillData, bullets, piercingRate)
};
RECORDS(Jessie, SK_Jessie_Active, SK_Jessie_Passive_1)

namespace {
class HeroJessie : public BaseHero {
  static constexpr int kGlaivesInWave = 5;
  static constexpr float kBetweenWaves = 1, kFromEdge = .6f;

  KitSkill<SK_Jessie_Active> glaives{*this};
  KitSkill<SK_Jessie_Passive_1> multishot{*this};

  void CastSkill() override { Start(SendWaves(skillDestination.y)); }
  Routine SendWaves(float y) {
    for (int wave = 0; wave < glaives->waves; ++wave) {
      PlaySfx("sfx_hero_blade");
      ShootRow(y, kGlaivesInWave, kFromEdge, bullet,
               SkillAttack(glaives, glaives->damagePerGlaive * stats.attackPerSecond));
      co_await Seconds(kBetweenWaves);
    }
  }

  void ReleaseNormalAttack() override {
    if (!multishot) return BaseHero::ReleaseNormalAttack();
    Shoot(GetNormalAttackData(ShareOfBullet(multishot->bullets)),
          {.bullets = multishot->bullets, .ratePierce = multishot->piercingRate});
  }
};
COMPONENT(HeroJessie)
}  // namespace
