// Vesper vanishes and whirls among the enemies, then comes back in high spirits. His blades hit without a flight, and
// every few attacks they hit all around.
#include "heroes_realtime/hero_kit.h"

struct AS_DeadpoolUltimate : BaseActiveSkillData {
  float totalDamageMultiply = 0;  // of the whole whirl: of what his attacks do in a second
  float duration = 0;
  float intervalApplyDamage = .25f;
  FIELDS_OF(BaseActiveSkillData, totalDamageMultiply, duration, intervalApplyDamage)
};
struct PS_DeadpoolBigHit : BaseSkillData {
  int intervalHit = 0;  // a big attack follows when more than so many have been made
  float damageMultiply = 0;
  FIELDS_OF(BaseSkillData, intervalHit, damageMultiply)
};
RECORDS(Deadpool, AS_DeadpoolUltimate, PS_DeadpoolBigHit)

namespace {
class HeroDeadpool : public BaseHero {
  static constexpr float kBigHitRadius = 2, kHitRadius = 1.5f;
  static constexpr float kOthersHit = .3f;
  static constexpr std::size_t kMostOfBigHit = 5, kMostOfHit = 3;

  KitSkill<AS_DeadpoolUltimate> whirl{*this};
  KitSkill<PS_DeadpoolBigHit> bigHit{*this};
  int countAttack = 0;  // from the last big one on

  void CastSkill() override { Start(Whirl(skillDestination)); }
  Routine Whirl(Vec2 place) {
    Vanish();
    PlaySfx("sfx_whirl");
    CameraController::Instance()->AddShake(.02f, whirl->duration);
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
    if (bigHit && countAttack++ > bigHit->intervalHit) {
      countAttack = 1;
      PlaySfx("sfx_swords");
      AttackData attack = GetNormalAttackData(bigHit->damageMultiply);
      attack.listDamageOverTimeData = bigHit.Effects().damageOverTime;
      return HitAll(EnemiesWithin(target->GetCenterBodyPoint(), kBigHitRadius, kMostOfBigHit), attack,
                    "effects/sword_cut");
    }
    PlaySfx(sfxShot);
    HitAll(EnemiesAround(*target, kHitRadius, kMostOfHit), GetNormalAttackData(kOthersHit), "effects/hit");
    HitAll({target}, GetNormalAttackData(1), "effects/sword_cut");
  }
};
COMPONENT(HeroDeadpool)
}  // namespace
