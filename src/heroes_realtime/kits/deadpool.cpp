// Deadpool vanishes and whirls among the enemies, then comes back in high spirits. His blades hit without a flight, and
// every few attacks they hit all around.
#include "heroes_realtime/hero_kit.h"

struct AS_DeadpoolUltimate : BaseActiveSkillData {
  float totalDamageMultiply = 0;  // of the whole whirl: of what his attacks do in a second
  float duration = 0;
  float intervalApplyDamage = .25f;
  FIELDS_OF(BaseActiveSkillData, totalDamageMultiply, duration, intervalApplyDamage)
};
struct PS_DeadpoolBigHit : BaseSkillData {
  int intervalHit = 0;  // ordinary attacks between two big ones
  float damageMultiply = 0;
  FIELDS_OF(BaseSkillData, intervalHit, damageMultiply)
};
RECORDS(Deadpool, AS_DeadpoolUltimate, PS_DeadpoolBigHit)

namespace {
class HeroDeadpool : public BaseHero {
  static constexpr float kBigHitRadius = 2, kHitRadius = 1.5f;
  static constexpr float kOthersHit = .3f;

  KitSkill<AS_DeadpoolUltimate> whirl{*this};
  KitSkill<PS_DeadpoolBigHit> bigHit{*this};
  int ordinaryHits = 0;

  void CastSkill() override { Start(Whirl(skillDestination)); }
  Routine Whirl(Vec2 place) {
    Vanish();
    PlaySfx("sfx_whirl");
    const Ref<BaseEffect> cyclone = EffectController::Instance()->SpawnFx("effects/cyclone", place);
    const int hits = CountHits(whirl->duration, whirl->intervalApplyDamage);
    for (int hit = 0; hit < hits; ++hit) {
      co_await Seconds(whirl->intervalApplyDamage);
      HitAll(EnemiesWithin(place, whirl->radius),
             SkillAttack(whirl, whirl->totalDamageMultiply / float(hits) * stats.attackPerSecond), "effects/hit");
    }
    cyclone->End();
    Reappear();
    buffController->TakeBuffs(whirl.Effects().buffs);
    CompleteSkill();
  }

  void ReleaseNormalAttack() override {
    PlaySfx(sfxShot);
    if (bigHit && ordinaryHits++ >= bigHit->intervalHit) {
      ordinaryHits = 0;
      AttackData attack = GetNormalAttackData(bigHit->damageMultiply);
      attack.listDamageOverTimeData = bigHit.Effects().damageOverTime;
      return HitAll(EnemiesWithin(target->GetCenterBodyPoint(), kBigHitRadius), attack, "effects/sword_cut");
    }
    HitAll(EnemiesAround(*target, kHitRadius), GetNormalAttackData(kOthersHit), "effects/hit");
    HitAll({target}, GetNormalAttackData(1), "effects/sword_cut");
  }
};
COMPONENT(HeroDeadpool)
}  // namespace
