// Rivet's rockets swarm over the back line and may paralyse it. Who hits him gives him some of his strength.
#include "heroes_turnbased/hero_kit_tb.h"

// CastSkill shows three salvos and then calls Resolve once for each target, which deals the damage
// and tries to paralyse. BonusAgainst adds to the multiplier of both the ultimate and the normal
// attack. OnHeroTakeDamage answers hits on him with a buff for himself and a debuff for the
// attacker.
struct SK_IronManActiveTB : UltimateTB {
  float rateParalyze = 0;
  int duration = 0;
  FIELDS_OF(UltimateTB, rateParalyze, duration)
};
struct SK_IronManPassiveTB_2 : BaseSkillData {
  float debuffAttack = 0, buffAttack = 0;
  int maxStacks = 0, duration = 0;
  FIELDS_OF(BaseSkillData, debuffAttack, buffAttack, maxStacks, duration)
};
struct SI_Axxtron : SignatureItemData {
  float extraDamagePerStack = 0, maxDamage = 0, rateParalyze = 0;
  FIELDS_OF(SignatureItemData, extraDamagePerStack, maxDamage, rateParalyze)
};
RECORDS(IronManTB, SK_IronManActiveTB, SK_IronManPassiveTB_2, SI_Axxtron)

namespace {
class HeroIronManTB : public BaseHeroTB {
  KitSkillTB<SK_IronManActiveTB> skillDataUltimate{*this};
  KitSkillTB<SK_IronManPassiveTB_2> skillDataBuffWhenAttacked{*this};
  SignatureTB<SI_Axxtron> signatureItemData{*this};

  // Perk(1) widens the ultimate from the back line to all enemies.
  UnitsTB GetActiveSkillTargets() override { return Perk(1) ? Enemies() : BackElseAll(); }

  // The rockets only show it: the last one of each salvo does the damage.
  Routine CastSkill() override {
    constexpr float kFlight = 1, kBetween = .15f;
    for (const float height : {2.f, -1.2f, .6f}) {
      Shoot(skillTargets, kFlight, height);
      PlayRelease();
      // The targets are copied, since the impact comes a second later, after further salvos have
      // been sent.
      Later(kFlight, [this, targets = skillTargets] {
        for (const Ref<BaseUnitTB>& target : targets) target->figure->SpawnImpact(figure->impactSkill);
        PlayImpact(CameraShakeType::Light);
      });
      co_await Seconds(kBetween);
    }
    // The loop ends at .45 s, and .85 s more make 1.3 s. That is when the third salvo, sent at .3
    // s with a flight of 1 s, arrives; only then is any damage dealt.
    co_await Seconds(kFlight - kBetween);
    for (const Ref<BaseUnitTB>& target : skillTargets) Resolve(*target);
    DebugCustom::Log("SKILL DONE");
    // He may have died while his targets were being resolved, and then there is no pause.
    if (!IsDead()) co_await Seconds(.5f);
  }

  void Resolve(BaseUnitTB& target) {
    auto paralysis = Control(CrowdControlType::PARALYZE, skillDataUltimate->duration, skillDataUltimate->rateParalyze);
    AttackDataTB salvo = Ultimate({.damageMultiply = skillDataUltimate->damageMultiply, .crowdControl = {paralysis}});
    // The bonus is added to the multiplier, not multiplied with it: 2 and .3 make 2.3.
    salvo.damageMultiply += BonusAgainst(target);
    target.TakeAttack(salvo);
    // Against a target of another faction the perk's chance takes the place of the skill's own.
    if (Perk(3) && target.factionType != factionType) paralysis.chance = signatureItemData->rateParalyze;
    target.TakeCCs({paralysis});
  }

  float BonusAgainst(const BaseUnitTB& target) const {
    if (!Perk(2)) return 0;
    // His buffs and the target's debuffs count together. With 3 and 2 of them at .1 each the bonus
    // would be .5, and a maxDamage of .4 cuts it to .4.
    const float kinds = float(buffController.Held().size() + target.debuffController.Held().size());
    return std::min(signatureItemData->extraDamagePerStack * kinds, signatureItemData->maxDamage);
  }

  AttackDataTB GetNormalAttackData(const BaseUnitTB& target) override {
    AttackDataTB attack = BaseHeroTB::GetNormalAttackData(target);
    attack.damageMultiply += BonusAgainst(target);
    return attack;
  }

  void OnHeroTakeDamage(const ProcessedAttackDataTB& hit) override {
    // Hits on others are reported here too, so the victim must be himself. The attacker is tested
    // because he is followed below to get his debuff.
    if (IsDead() || !skillDataBuffWhenAttacked || hit.victim.Get() != this || !hit.attacker) return;
    // One limit of stacks is given to both the buff and the debuff.
    const Odds stacking{.maxStacks = skillDataBuffWhenAttacked->maxStacks};
    TakeBuffs({Change(Stat::ATTACK_PERCENT_TB, skillDataBuffWhenAttacked->buffAttack,
                      skillDataBuffWhenAttacked->duration, stacking)});
    hit.attacker->TakeDebuffs({Change(Stat::ATTACK_PERCENT_TB, -skillDataBuffWhenAttacked->debuffAttack,
                                      skillDataBuffWhenAttacked->duration, stacking)});
  }
};
COMPONENT(HeroIronManTB)
}  // namespace
