// Verivuv's guitar is charged by every healing on the field. The charge makes him stronger, and his solo louder; when
// it is full it goes off by itself.
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "heroes_turnbased/hero_kit_tb.h"

// Keeps one counter, stackOverload, that feeds both his stats and his ultimate. Heal events and
// lucky normal attacks raise it through AddStackOverload(), which reloads his stats so that
// LoadPermanentModifiers() can apply the new count. Explode() strikes all enemies with damage that
// grows with the count; it is called by CastSkill(), which keeps the charge, and by
// OnAHeroEndTurn(), which empties it. At Perk(3) his stats are also compared with an attacker's to
// decide on immunity and reduced damage.
struct SK_VerivuvTB_0 : UltimateTB {
  float damageBonusPerStack = 0, attackPerStack = 0, defPerStack = 0, speedPerStack = 0;
  int maxStacks = 0;
  FIELDS_OF(UltimateTB, damageBonusPerStack, attackPerStack, defPerStack, speedPerStack, maxStacks)
};
struct SK_VerivuvTB_2 : BaseSkillData {
  float stealSpeed = 0;
  int duration = 0;
  FIELDS_OF(BaseSkillData, stealSpeed, duration)
};
// It holds no numbers of its own: having the skill at all is what switches on the explosion in
// OnAHeroEndTurn().
struct SK_VerivuvTB_3 : BaseSkillData {};
struct SI_Verivuv : SignatureItemData {
  float rateAddStack_1 = 0, rateAddStack_2 = 0, damageReduction = 0;
  int stackAddedPerk_1 = 0, stackAddedPerk_2 = 0;
  FIELDS_OF(SignatureItemData, rateAddStack_1, stackAddedPerk_1, rateAddStack_2, stackAddedPerk_2, damageReduction)
};
RECORDS(VerivuvTB, SK_VerivuvTB_0, SK_VerivuvTB_2, SK_VerivuvTB_3, SI_Verivuv)

namespace {
class HeroVerivuvTB : public BaseHeroTB {
  KitSkillTB<SK_VerivuvTB_0> skDataUltimate{*this};
  KitSkillTB<SK_VerivuvTB_2> skBasicAttackSteal{*this};
  KitSkillTB<SK_VerivuvTB_3> skAutoExplode{*this};
  SignatureTB<SI_Verivuv> signatureItemData{*this};
  int stackOverload = 0;

  void OnCreate() override {
    BaseHeroTB::OnCreate();
    // The event's data isn't looked at, so a heal counts the same whatever its size and whoever
    // receives it.
    Listen(EventID::HeroReceiveHeal, *this, [this] { AddStackOverload(1); });
  }

  bool NeedsTargets() const override { return false; }

  Routine CastSkill() override {
    // The ball's flight and the wait below both last half a second, so the explosion comes as the
    // ball arrives. Change them together.
    mode->MoveTo(FxFor(.5f, "effects/noise_ball", figure->Muzzle()).object, EnemyCentre(), .5f);
    co_await Seconds(.5f);
    Explode();
    PlayImpact(CameraShakeType::Medium);
    co_await CompleteSkill(1);
  }

  void Explode() {
    for (const Ref<BaseUnitTB>& enemy : Enemies())
      Strike(*enemy, Ultimate({.damageMultiply = skDataUltimate->damageMultiply *
                                                 (1 + skDataUltimate->damageBonusPerStack * float(stackOverload))}));
    Fx("effects/noise_wave", EnemyCentre());
  }

  // ---- his charges
  void AddStackOverload(int value) {
    // Heal events can still arrive after his death, and they must not charge him then.
    if (IsDead()) return;
    stackOverload = std::min(stackOverload + value, skDataUltimate->maxStacks);
    // The reload comes before the log so that the line shows the stats with the new count.
    ReloadStats();
    figure->SpawnImpact("effects/shock");
    DebugCustom::LogFormat("{0} | stacks={1} | atk={2} | def={3} | speed={4}", object.name, stackOverload,
                           stats.attackTB, stats.defenseTB, stats.speedTB);
  }

  void ReleaseNormalAttack() override {
    BaseHeroTB::ReleaseNormalAttack();
    // Perk(2) replaces the roll of Perk(1). If its roll fails, the weaker one is not tried.
    if (Perk(2)) {
      if (chance.Roll(signatureItemData->rateAddStack_2)) AddStackOverload(signatureItemData->stackAddedPerk_2);
    } else if (Perk(1) && chance.Roll(signatureItemData->rateAddStack_1)) {
      AddStackOverload(signatureItemData->stackAddedPerk_1);
    }
  }

  void OnAHeroEndTurn(const BaseUnitTB&) override {
    // The end of anyone's turn can set it off, not only his own, so a full charge doesn't wait for
    // him.
    if (IsDead() || !skAutoExplode || stackOverload < skDataUltimate->maxStacks) return;
    // The explosion must come before the reset, because it reads the count. With a multiplier of
    // 2, a bonus of 0.1 and 5 stacks it strikes at 2 * 1.5 = 3, but at 2 if the count were cleared
    // first.
    Explode();
    stackOverload = 0;
    ReloadStats();
  }

  void LoadPermanentModifiers() override {
    BaseHeroTB::LoadPermanentModifiers();
    // The bonuses are worked out anew from the count on each load, so an attackPerStack of 0.04
    // gives 0.2 at 5 stacks and 0 after the reset.
    const float stacks = float(stackOverload);
    AddModifier({Stat::ATTACK_PERCENT_TB, skDataUltimate->attackPerStack * stacks});
    AddModifier({Stat::DEF_PERCENT_TB, skDataUltimate->defPerStack * stacks});
    AddModifier({Stat::SPEED_TB, skDataUltimate->speedPerStack * stacks});
  }

  void OnHeroTakeDamage(const ProcessedAttackDataTB& hit) override {
    if (!skBasicAttackSteal || !IsMine(hit) || hit.attackType != AttackTypeTB::NORMAL_ATTACK) return;
    hit.victim->TakeDebuffs({Change(Stat::SPEED_TB, -skBasicAttackSteal->stealSpeed, skBasicAttackSteal->duration)});
    // He gains the full amount for each victim hit, whether or not the victim's debuff took hold.
    TakeBuffs({Change(Stat::SPEED_TB, skBasicAttackSteal->stealSpeed, skBasicAttackSteal->duration)});
  }

  // ---- against those who are weaker in every way
  bool Outclasses(const Ref<BaseUnitTB>& attacker) const {
    if (!Perk(3) || !attacker) return false;
    const Stats& his = attacker->stats;
    return stats.attackTB > his.attackTB && stats.defenseTB > his.defenseTB && stats.speedTB > his.speedTB;
  }

  bool IsImmuneToCC(const CrowdControlDataTB& effect) const override { return Outclasses(effect.attacker); }
  bool IsImmuneToDebuff(const StatsAdjustmentDataTB& effect) const override { return Outclasses(effect.attacker); }

  ProcessedAttackDataTB ProcessAttackData(const AttackDataTB& attack) override {
    ProcessedAttackDataTB hit = BaseHeroTB::ProcessAttackData(attack);
    // The cut is made on the damage the base class has worked out: 200 with a reduction of 0.25
    // becomes 150.
    if (Outclasses(attack.attacker)) hit.damage *= 1 - signatureItemData->damageReduction;
    return hit;
  }
};
COMPONENT(HeroVerivuvTB)
}  // namespace
