// Kain drops burning balls on an aimed circle; they stun who is weak already. His critical hits splash.
#include "heroes_realtime/hero_kit.h"

struct SK_Kain_Active : BaseActiveSkillData {
  int numberBalls = 0;
  float damageMultiplyPerBall = 0;  // of what his attacks do in a second
  float percentHpGetStun = 0;       // who has no more of its HP is stunned
  FIELDS_OF(BaseActiveSkillData, numberBalls, damageMultiplyPerBall, percentHpGetStun)
};
struct SK_Kain_Passive_1 : BaseSkillData {
  float radius = 1.3f;
  float damageMultiply = 0;  // of the critical hit
  FIELDS_OF(BaseSkillData, radius, damageMultiply)
};
RECORDS(Kain, SK_Kain_Active, SK_Kain_Passive_1)

namespace {
class HeroKain : public BaseHero {
  static constexpr float kBetweenBalls = .2f, kFallSeconds = .8f;
  static constexpr float kStray = .5f;  // of the radius

  KitSkill<SK_Kain_Active> balls{*this};
  KitSkill<SK_Kain_Passive_1> splash{*this};

  void CastSkill() override { Start(DropBalls()); }
  Routine DropBalls() {
    for (int ball = 0; ball < balls->numberBalls; ++ball) {
      const Vec2 point = skillDestination + chance.InCircle() * balls->radius * kStray;
      DropOn(point, "models/battle/bullets/fire_ball", kFallSeconds, [this, point] { Land(point); });
      co_await Seconds(kBetweenBalls);
    }
  }
  void Land(Vec2 point) {
    EffectController::Instance()->SpawnFxExplodeBig(point);
    PlaySfx(AudioTag::SFX_EXPLOSIVE_DEFAULT);
    for (const Ref<BaseUnit>& enemy : EnemiesWithin(point, balls->radius)) {
      AttackData attack = SkillAttack(balls, balls->damageMultiplyPerBall * stats.attackPerSecond);
      if (enemy->HpPercent() > balls->percentHpGetStun) attack.listCrowdControlData.clear();
      enemy->TakeAttack(attack);
    }
  }

  void OnOwnHit(const ProcessedAttackData& hit) override {
    if (!splash || !hit.isCrit || hit.type != DamageType::NORMAL_ATTACK) return;
    for (const Ref<BaseUnit>& enemy : EnemiesWithin(hit.victim->GetCenterBodyPoint(), splash->radius))
      enemy->debuffController->TakeDebuffs(splash.Effects().debuffs);
    Splash(*hit.victim, splash->radius, splash->damageMultiply * hit.damage);
  }
};
COMPONENT(HeroKain)
}  // namespace
