// Brun fires several bullets at once, and whom they kill bursts. His storm of ghosts strikes the whole field.
#include "heroes_realtime/hero_kit.h"

struct AS_BrunUltimate : BaseActiveSkillData {
  float totalDamageMultiply = 0;  // of what his attacks do in a second
  float duration = 5;
  float intervalApplyDamage = .25f;
  FIELDS_OF(BaseActiveSkillData, totalDamageMultiply, duration, intervalApplyDamage)
};
struct PS_BrunMultishot : BaseSkillData {
  int bullets = 1;
  float damageMultiply = 1;  // of each bullet
  FIELDS_OF(BaseSkillData, bullets, damageMultiply)
};
struct PS_CorspeBurn : BaseSkillData {
  float radius = 1.5f;
  float damageMultiply = 0;  // of what his attacks do in a second
  FIELDS_OF(BaseSkillData, radius, damageMultiply)
};
RECORDS(Brun, AS_BrunUltimate, PS_BrunMultishot, PS_CorspeBurn)

namespace {
class HeroBrun : public BaseHero {
  static constexpr float kStormGathers = .5f;  // seconds until its first hit

  KitSkill<AS_BrunUltimate> storm{*this};
  KitSkill<PS_BrunMultishot> multishot{*this};
  KitSkill<PS_CorspeBurn> corpseBurst{*this};

  void ReleaseNormalAttack() override {
    const int bullets = multishot ? multishot->bullets : 1;
    const float strength = multishot ? multishot->damageMultiply : 1;
    Shoot(GetNormalAttackData(strength * ShareOfBullet(bullets)), {.bullets = bullets});
  }

  void CastSkill() override {
    CameraController::Instance()->AddShake(CameraShakeType::Medium);
    PlaySfx("sfx_storm");
    Start(Storm());
  }

  Routine Storm() {
    const Ref<BaseEffect> clouds = EffectController::Instance()->SpawnFx("effects/ghost_storm", View::camera);
    co_await Seconds(kStormGathers);
    const int hits = CountHits(storm->duration, storm->intervalApplyDamage);
    const float share = storm->totalDamageMultiply / float(hits);
    DebugCustom::LogFormat("damageMultiplyPerApply={0}", share);
    const AttackData hit = SkillAttack(storm, share * stats.attackPerSecond);
    for (int i = 0; i < hits; ++i) {
      HitAll(GameController::Instance()->GetEnemies(), hit);
      co_await Seconds(storm->intervalApplyDamage);
    }
    clouds->End();
  }

  void OnOwnKill(const ProcessedAttackData& kill) override {
    if (!corpseBurst || kill.type == DamageType::ACTIVE_SKILL || kill.type == DamageType::SPLASH) return;
    AttackData burst = SkillAttack(corpseBurst, corpseBurst->damageMultiply * stats.attackPerSecond);
    burst.type = DamageType::SPLASH;  // whom it kills does not burst again
    const Vec2 place = kill.victim->GetCenterBodyPoint();
    EffectController::Instance()->SpawnFxExplodeNormal(place);
    HitAll(EnemiesWithin(place, corpseBurst->radius), burst, "effects/hit");
  }
};
COMPONENT(HeroBrun)
}  // namespace
