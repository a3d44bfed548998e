// Mizuki cuts an aimed circle to petals. Her blade hits without a flight and weakens; each critical hit sharpens it.
#include "heroes_realtime/hero_kit.h"

// The skill runs as a coroutine that strikes one aimed circle six times, while the normal attack
// lands at once through HitAll, with no bullet. Critical normal hits come back through OnOwnHit,
// which raises the stack count and asks for new stats; LoadDynamicModifiers then turns the count
// into crit damage. The records hold the numbers, and the two passives count only when their
// KitSkill tests true.
struct SK_Mizuki_0 : BaseActiveSkillData {
  float damageMultiply = 0;  // of all cuts: of an attack
  float ratePureDamage = 0;
  FIELDS_OF(BaseActiveSkillData, damageMultiply, ratePureDamage)
};
struct SK_Mizuki_1 : BaseSkillData {
  float damageSplash = 0;  // of an attack
  FIELDS_OF(BaseSkillData, damageSplash)
};
struct SK_Mizuki_2 : BaseSkillData {
  // At 0 no stack can be gained, as OnOwnHit returns once stacks >= maxStacks.
  int maxStacks = 0;
  float critDamagePerStack = .05f;
  FIELDS_OF(BaseSkillData, maxStacks, critDamagePerStack)
};
RECORDS(Mizuki, SK_Mizuki_0, SK_Mizuki_1, SK_Mizuki_2)

namespace {
class HeroMizuki : public BaseHero {
  static constexpr int kCuts = 6, kSparks = 5;
  static constexpr std::size_t kMostOfCut = 3;
  static constexpr float kBetweenCuts = .11166667f, kSplashRadius = 1.5f;

  KitSkill<SK_Mizuki_0> petals{*this};
  KitSkill<SK_Mizuki_1> wideCut{*this};
  KitSkill<SK_Mizuki_2> sharpening{*this};
  int stacks = 0;

  void CastSkill() override { Start(Cut(skillDestination)); }
  // The centre comes by value, so all cuts fall where the cast was aimed, even if skillDestination
  // changes meanwhile.
  Routine Cut(Vec2 centre) {
    EffectController::Instance()->SpawnFx("effects/petals", centre);
    for (int cut = 0; cut < kCuts; ++cut) {
      PlaySfx("sfx_hero_blade");
      // Looked up anew for each cut: who walks in late takes the remaining cuts, who leaves is
      // spared them.
      for (const Ref<BaseUnit>& enemy : EnemiesWithin(centre, petals->radius)) {
        // The total is shared among the cuts: a damageMultiply of 3 makes .5 a cut, and only an
        // enemy who stays for all six takes the whole.
        AttackData attack = SkillAttack(petals, petals->damageMultiply / kCuts);
        attack.isPureDamage = chance.Roll(petals->ratePureDamage);
        HitAll({enemy}, attack, "effects/sword_cut");
      }
      for (int spark = 0; spark < kSparks; ++spark)
        EffectController::Instance()->SpawnFx("effects/sword_cut", centre + looks.InCircle() * petals->radius * .6f);
      CameraController::Instance()->AddShake(CameraShakeType::Light);
      co_await Seconds(kBetweenCuts);
    }
  }

  void ReleaseNormalAttack() override {
    PlaySfx(sfxShot);
    AttackData attack = GetNormalAttackData(1);
    if (wideCut) {
      AttackData splash = GetNormalAttackData(wideCut->damageSplash);
      // OnOwnHit counts NORMAL_ATTACK alone, so this type keeps critical hits on bystanders from
      // adding stacks.
      splash.type = DamageType::SPLASH;
      HitAll(EnemiesAround(*target, kSplashRadius, kMostOfCut), splash, "effects/hit");
      attack.listStatsAdjustmentData = wideCut.Effects().debuffs;
    }
    HitAll({target}, attack, "effects/sword_cut");
  }

  void OnOwnHit(const ProcessedAttackData& hit) override {
    if (!sharpening || !hit.isCrit || hit.type != DamageType::NORMAL_ATTACK || stacks >= sharpening->maxStacks) return;
    ++stacks;
    ReloadStats();
  }
  void LoadDynamicModifiers() override {
    BaseHero::LoadDynamicModifiers();
    // One modifier stands for the whole count: 4 stacks of .05 give .2. A count above 0 also means
    // that sharpening is there, since OnOwnHit adds none without it.
    if (stacks > 0) AddModifier({StatsModifierType::CRIT_DAMAGE, sharpening->critDamagePerStack * float(stacks)});
  }
};
COMPONENT(HeroMizuki)
}  // namespace
