// Inistar's spear strikes an aimed circle three times, then her cat pounces. She hits harder the longer she stays with
// one enemy, and every few attacks she throws three great spears.
#include "heroes_realtime/hero_kit.h"

struct SK_Inistar_0 : BaseActiveSkillData {
  float damageMultiply = 0;     // of all three strikes: of what her attacks do in a second
  float petDamageMultiply = 2;  // ... of the cat's
  FIELDS_OF(BaseActiveSkillData, damageMultiply, petDamageMultiply)
};
struct SK_Inistar_1 : BaseSkillData {
  int maxStacks = 0;
  float damagePerStack = 0;
  FIELDS_OF(BaseSkillData, maxStacks, damagePerStack)
};
struct SK_Inistar_2 : BaseSkillData {
  int interval = 0;  // from one big attack to the next
  float damageMultiply = 1.5f;
  FIELDS_OF(BaseSkillData, interval, damageMultiply)
};
RECORDS(Inistar, SK_Inistar_0, SK_Inistar_1, SK_Inistar_2)

namespace {
class HeroInistar : public BaseHero {
  static constexpr int kStrikes = 3;
  static constexpr float kBetweenStrikes = .25f, kFallSeconds = .2f, kCatLeaps = .35f;

  KitSkill<SK_Inistar_0> hunt{*this};
  KitSkill<SK_Inistar_1> patience{*this};
  KitSkill<SK_Inistar_2> greatSpears{*this};
  Focus focus;
  int attacks = 0;  // from the last big one on

  void CastSkill() override { Start(Hunt(skillDestination)); }
  Routine Hunt(Vec2 point) {
    AttackData spear = SkillAttack(hunt, hunt->damageMultiply / kStrikes * stats.attackPerSecond);
    spear.listCrowdControlData.clear();  // the cat stuns and burns, the spear slows
    spear.listDamageOverTimeData.clear();
    for (int strike = 0; strike < kStrikes; ++strike) {
      DropOn(point, "models/battle/bullets/falling_spear", kFallSeconds, [this, point, spear] {
        PlaySfx("sfx_hero_blade");
        CameraController::Instance()->AddShake(CameraShakeType::Medium);
        HitAll(EnemiesWithin(point, hunt->radius), spear, "effects/hit");
      });
      co_await Seconds(kBetweenStrikes);
    }
    ThrowTo(point, "models/battle/bullets/cat", kCatLeaps, [this, point] { Pounce(point); });
  }
  void Pounce(Vec2 point) {
    AttackData claws = SkillAttack(hunt, hunt->petDamageMultiply * stats.attackPerSecond);
    claws.listStatsAdjustmentData.clear();
    PlaySfx("sfx_whirl");
    CameraController::Instance()->AddShake(CameraShakeType::Medium);
    EffectController::Instance()->SpawnFx("effects/puff", point);
    HitAll(EnemiesWithin(point, hunt->radius), claws, "effects/sword_cut");
  }

  void ReleaseNormalAttack() override {
    if (greatSpears && attacks++ >= greatSpears->interval) {
      attacks = 1;
      AttackData attack = GetNormalAttackData(greatSpears->damageMultiply);
      attack.listStatsAdjustmentData = greatSpears.Effects().debuffs;
      if (target->object.Get<BaseEnemy>().type == EnemyType::BOSS)
        for (StatsAdjustmentData& debuff : attack.listStatsAdjustmentData) debuff.modifier.value /= 2;
      Shoot(attack, {.model = "models/battle/bullets/great_spear", .bullets = 3, .step = 10, .isPiercing = true});
    } else {
      BaseHero::ReleaseNormalAttack();
    }
    if (patience && focus.Count(*target, patience->maxStacks)) ReloadStats();
  }
  void LoadDynamicModifiers() override {
    BaseHero::LoadDynamicModifiers();
    if (focus.stacks > 0)
      AddModifier({StatsModifierType::ATTACK_PERCENT, patience->damagePerStack * float(focus.stacks)});
  }
};
COMPONENT(HeroInistar)
}  // namespace
