// Rubeus lets burning swords rise along the whole wall. He throws several blades at once, and they may splash.
#include "heroes_realtime/hero_kit.h"

struct SK_Rubeus_Active : BaseActiveSkillData {
  int numberOfSwords = 0;
  float damageMultiply = 0;  // of each sword: of what his attacks do in a second
  FIELDS_OF(BaseActiveSkillData, numberOfSwords, damageMultiply)
};
struct SK_Rubeus_Passive_1 : BaseSkillData {
  int bullets = 1;
  float rateSplash = 0;
  float damageSplash = 0;  // of the hit
  float radiusSplash = 1.3f;
  FIELDS_OF(BaseSkillData, bullets, rateSplash, damageSplash, radiusSplash)
};
RECORDS(Rubeus, SK_Rubeus_Active, SK_Rubeus_Passive_1)

namespace {
class HeroRubeus : public BaseHero {
  static constexpr float kFromEdge = .7f;

  KitSkill<SK_Rubeus_Active> swords{*this};
  KitSkill<SK_Rubeus_Passive_1> blades{*this};

  void CastSkill() override {
    PlaySfx("sfx_swords");
    CameraController::Instance()->AddShake(CameraShakeType::Medium);
    ShootRow(WallY(), swords->numberOfSwords, kFromEdge, "models/battle/bullets/burning_sword",
             SkillAttack(swords, swords->damageMultiply * stats.attackPerSecond));
  }

  void ReleaseNormalAttack() override {
    const int bullets = blades ? blades->bullets : 1;
    Shoot(GetNormalAttackData(ShareOfBullet(bullets)), {.bullets = bullets});
  }

  void OnOwnHit(const ProcessedAttackData& hit) override {
    if (!blades || hit.type != DamageType::NORMAL_ATTACK || !chance.Roll(blades->rateSplash)) return;
    for (const Ref<BaseUnit>& enemy : EnemiesWithin(hit.victim->GetCenterBodyPoint(), blades->radiusSplash))
      enemy->dotController->TakeDots(blades.Effects().damageOverTime);
    Splash(*hit.victim, blades->radiusSplash, blades->damageSplash * hit.damage);
  }
};
COMPONENT(HeroRubeus)
}  // namespace
