// Sophia opens a field of poison. Her shots may splash poison on all around their target.
#include "heroes_realtime/hero_kit.h"

// The skill opens a field at the aimed point and hits whoever is in it at even intervals until the
// fumes end. Normal hits have a chance to poison and splash around their victim; the skill's own
// hits do not.
struct SK_Sophia_Active : BaseActiveSkillData {
  float totalDamageMultiply = 0;  // of what her attacks do in a second
  float duration = 0;
  float intervalApplyDamage = .5f;
  FIELDS_OF(BaseActiveSkillData, totalDamageMultiply, duration, intervalApplyDamage)
};
struct SK_Sophia_Passive_1 : BaseSkillData {
  float rate = 0;
  float radius = 0;
  float damageMultiply = 0;  // of the hit
  FIELDS_OF(BaseSkillData, rate, radius, damageMultiply)
};
RECORDS(Sophia, SK_Sophia_Active, SK_Sophia_Passive_1)

namespace {
class HeroSophia : public BaseHero {
  KitSkill<SK_Sophia_Active> field{*this};
  KitSkill<SK_Sophia_Passive_1> splash{*this};

  void CastSkill() override {
    PlaySfx("sfx_potion");
    Start(Poison());
  }
  Routine Poison() {
    const Ref<BaseEffect> fumes = EffectController::Instance()->SpawnFx("effects/poison_field", skillDestination);
    const int hits = CountHits(field->duration, field->intervalApplyDamage);
    for (int hit = 0; hit < hits; ++hit) {
      // Enemies and attack are made anew for each hit, so a change in attack speed counts from the
      // next one. A total of 4 over 8 hits makes .5 each, times that speed.
      HitAll(EnemiesWithin(skillDestination, field->radius),
             SkillAttack(field, field->totalDamageMultiply / float(hits) * stats.attackPerSecond));
      co_await Seconds(field->intervalApplyDamage);
    }
    fumes->End();
  }

  void OnOwnHit(const ProcessedAttackData& hit) override {
    // The roll comes last, so only normal hits use it up, and a single roll decides both the
    // poison and the splash.
    if (!splash || hit.type != DamageType::NORMAL_ATTACK || !chance.Roll(splash->rate)) return;
    for (const Ref<BaseUnit>& enemy : EnemiesWithin(hit.victim->GetCenterBodyPoint(), splash->radius))
      enemy->dotController->TakeDots(splash.Effects().damageOverTime);
    Splash(*hit.victim, splash->radius, splash->damageMultiply * hit.damage);
  }
};
COMPONENT(HeroSophia)
}  // namespace
