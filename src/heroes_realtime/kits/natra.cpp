// Natra lights a circle in which enemies burn; who falls in it stuns those around. Her shots splash, and she warms her
// neighbours on the wall.
#include "heroes_realtime/hero_kit.h"

// The skill burns a circle in even steps, and as long as it burns, a death inside it stuns the
// enemies near the fallen. Burn and OnAnyKill work together through isBurning and
// skillDestination: the flag goes up before the first hit and down after the last wait. Apart from
// that, normal hits splash, and the heroes in the two neighbouring slots get a constant buff once
// the mode is set up.
struct SK_Natra_Active : BaseActiveSkillData {
  float damageMultiply = 0;  // of the whole fire: of what her attacks do in a second
  float duration = 0;
  float intervalDamage = .5f;
  FIELDS_OF(BaseActiveSkillData, damageMultiply, duration, intervalDamage)
};
struct SK_Natra_Passive_1 : BaseSkillData {
  float radius = 0;
  float damageMultiply = 0;  // of the hit
  FIELDS_OF(BaseSkillData, radius, damageMultiply)
};
struct SK_Natra_Passive_2 : BaseSkillData {
  float buffAttackHeroLeft = 0, buffFireRateHeroRight = 0;
  FIELDS_OF(BaseSkillData, buffAttackHeroLeft, buffFireRateHeroRight)
};
RECORDS(Natra, SK_Natra_Active, SK_Natra_Passive_1, SK_Natra_Passive_2)

namespace {
class HeroNatra : public BaseHero {
  static constexpr float kStunRadius = 1.5f;

  KitSkill<SK_Natra_Active> circle{*this};
  KitSkill<SK_Natra_Passive_1> splash{*this};
  KitSkill<SK_Natra_Passive_2> warmth{*this};
  bool isBurning = false;

  void CastSkill() override {
    PlaySfx("sfx_fire");
    Start(Burn());
  }
  Routine Burn() {
    isBurning = true;
    const Ref<BaseEffect> flames = EffectController::Instance()->SpawnFx("effects/fire_circle", skillDestination);
    const int hits = CountHits(circle->duration, circle->intervalDamage);
    for (int hit = 0; hit < hits; ++hit) {
      // The total is split over the hits and scaled by attack speed: a damageMultiply of 3 over 6
      // hits at 2 attacks per second gives 3 / 6 * 2 = 1 for each hit.
      AttackData attack = SkillAttack(circle, circle->damageMultiply / float(hits) * stats.attackPerSecond);
      // OnAnyKill takes the stun from circle.Effects(), so emptying the list of this one attack
      // does not lose it.
      attack.listCrowdControlData.clear();  // only the fallen stun
      HitAll(EnemiesWithin(skillDestination, circle->radius), attack);
      // The wait also follows the last hit, so the flames stand one interval longer and a death in
      // that time still stuns.
      co_await Seconds(circle->intervalDamage);
    }
    flames->End();
    isBurning = false;
  }

  void OnAnyKill(const ProcessedAttackData& kill) override {
    const Vec2 place = kill.victim->GetCenterBodyPoint();
    // A body centre exactly on the edge still counts as inside. Who or what made the kill is not
    // asked.
    if (!isBurning || (place - skillDestination).Length() > circle->radius) return;
    EffectController::Instance()->SpawnFxExplodeNormal(place);
    // Measured from the fallen, not from the fire, so the stun can reach enemies who stand outside
    // the circle.
    for (const Ref<BaseUnit>& enemy : EnemiesWithin(place, kStunRadius))
      enemy->ccController->TakeCC(circle.Effects().crowdControl);
  }

  void OnOwnHit(const ProcessedAttackData& hit) override {
    // Burning hits do not splash, only normal ones. The splash is a part of the damage of this
    // hit: 200 at a multiplier of .3 gives 60.
    if (splash && hit.type == DamageType::NORMAL_ATTACK)
      Splash(*hit.victim, splash->radius, splash->damageMultiply * hit.damage);
  }

  void OnInitModeDone() override {
    if (!warmth) return;
    Warm("[NATRA] Left Hero=", slotIndex - 1, {StatsModifierType::ATTACK_PERCENT, warmth->buffAttackHeroLeft});
    Warm("[NATRA] Right Hero=", slotIndex + 1, {StatsModifierType::ATTACK_SPEED, warmth->buffFireRateHeroRight});
  }
  static void Warm(const char* logged, int slot, const StatsModifier& buff) {
    const Ref<BaseUnit> neighbour = GameController::Instance()->mode->GetHeroBySlotIndex(slot);
    // Either buff may be 0 in the record; that side is then left out, without a buff or a log
    // line.
    if (!neighbour || buff.value <= 0) return;
    neighbour->AddConstantBuff(buff);
    DebugCustom::Log(logged + NameOf(HeroID(neighbour->id)));
  }
};
COMPONENT(HeroNatra)
}  // namespace
