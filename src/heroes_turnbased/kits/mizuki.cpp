// Mizuki cuts at random enemies, again and again. The first blow that would kill her wakes her demon, who can't be
// killed.
#include "heroes_turnbased/hero_kit_tb.h"

// The ultimate draws a new random target for each cut and weakens repeated cuts on the same one. A
// killing blow starts a timed demon form once: CheatsDeath opens it, OnEndRound counts it down,
// and ActiveDemon does the switching both ways. While demonRemainingTurns is above 0 she can't
// die, use her skill or gain energy. That counter and critStacks feed LoadPermanentModifiers, so
// stats are reloaded when a crit stack is added and when the form starts or ends.
struct SK_MizukiTB_0 : UltimateTB {
  float damageDecreaseSameUnit = 0, minDamageMultiply = 0, rateDebuff = 0, debuffDef = 0;
  int hits = 0, durationDebuff = 0;
  FIELDS_OF(UltimateTB, hits, damageDecreaseSameUnit, minDamageMultiply, rateDebuff, debuffDef, durationDebuff)
};
struct SK_MizukiTB_2 : BaseSkillData {
  float critDamagePerStack = 0;
  int maxStacks = 0;
  FIELDS_OF(BaseSkillData, maxStacks, critDamagePerStack)
};
struct SK_MizukiTB_3 : BaseSkillData {
  // lifeSteal is a share of her attack, not of the damage dealt, and hpLostInterval is a divisor,
  // so it must not be zero.
  float maxHpHeal = 0, lifeSteal = 0, attackIncrease = 0, hpLostInterval = 0;
  float atkBuffHpLost = 0;
  int duration = 0;
  FIELDS_OF(BaseSkillData, duration, maxHpHeal, lifeSteal, attackIncrease, hpLostInterval, atkBuffHpLost)
};
struct SI_Mizuki : SignatureItemData {
  float healByMaxHp = 0, sameTargetDamageDecrease = 0;
  int totalSlashes = 0;
  FIELDS_OF(SignatureItemData, totalSlashes, healByMaxHp, sameTargetDamageDecrease)
};
RECORDS(MizukiTB, SK_MizukiTB_0, SK_MizukiTB_2, SK_MizukiTB_3, SI_Mizuki)

namespace {
class HeroMizukiTB : public BaseHeroTB {
  KitSkillTB<SK_MizukiTB_0> skillDataUltimate{*this};
  KitSkillTB<SK_MizukiTB_2> skillDataCrit{*this};
  KitSkillTB<SK_MizukiTB_3> skillDataDemon{*this};
  SignatureTB<SI_Mizuki> signatureItemData{*this};
  int critStacks = 0, demonRemainingTurns = 0;  // the demon's are rounds
  bool isTriggerDemon = false;
  Ref<BaseEffect> fxDemon;

  bool NeedsTargets() const override { return false; }

  Routine CastSkill() override {
    const int slashes = Perk(3) ? signatureItemData->totalSlashes : skillDataUltimate->hits;
    const float decrease =
        Perk(2) ? signatureItemData->sameTargetDamageDecrease : skillDataUltimate->damageDecreaseSameUnit;
    // A missing entry starts at 0, so the first cut on a unit is at full strength. The counts last
    // for this cast only.
    std::map<int, float> cutsTaken;  // by battle id
    // The enemies are looked up again before each cut, because the one before may have felled the
    // last of them and front() needs a target.
    for (int slash = 0; slash < slashes && !Enemies().empty(); ++slash) {
      const Ref<BaseUnitTB> target = RandomEnemies(1).front();
      // The count is raised after it is used. With damageMultiply 1, a decrease of 0.2 and a floor
      // of 0.5, cuts on one enemy are worth 1, 0.8, 0.6, 0.5 and then stay at 0.5.
      const float multiply = std::max(skillDataUltimate->damageMultiply - decrease * cutsTaken[target->battleId]++,
                                      skillDataUltimate->minDamageMultiply);
      Strike(*target, Ultimate({.damageMultiply = multiply,
                                .debuffs = {Change(Stat::DEF_PERCENT_TB, -skillDataUltimate->debuffDef,
                                                   skillDataUltimate->durationDebuff,
                                                   {.chance = skillDataUltimate->rateDebuff})}}));
      PlayImpact(CameraShakeType::Light);
      co_await Seconds(.15f);
    }
    co_await CompleteSkill(.5f);
  }

  void OnHeroTakeDamage(const ProcessedAttackDataTB& hit) override {
    // A critical hit of hers adds a stack whatever kind of attack it came from, and nothing in the
    // class takes stacks away.
    if (!skillDataCrit || !IsMine(hit) || !hit.isCrit || critStacks >= skillDataCrit->maxStacks) return;
    ++critStacks;
    ReloadStats();
  }

  void OnHeroDie(const ProcessedAttackDataTB& hit) override {
    if (Perk(1) && IsMine(hit)) GetHeal(stats.maxHpTB * signatureItemData->healByMaxHp);
  }

  void LoadPermanentModifiers() override {
    BaseHeroTB::LoadPermanentModifiers();
    if (critStacks > 0) AddModifier({Stat::CRIT_DAMAGE_TB, skillDataCrit->critDamagePerStack * float(critStacks)});
    // The bonus grows smoothly with lost hp, not in steps. At 40% hp, with atkBuffHpLost 0.05 and
    // hpLostInterval 0.1, she gets 0.6 * 0.05 / 0.1 = 0.3 on top of attackIncrease.
    if (IsDemon())
      AddModifier(
          {Stat::ATTACK_PERCENT_TB, skillDataDemon->attackIncrease + (1 - HpPercent()) * skillDataDemon->atkBuffHpLost /
                                                                         skillDataDemon->hpLostInterval});
  }

  // ---- her demon
  bool IsDemon() const { return demonRemainingTurns > 0; }

  // Returning true keeps her alive. During the form that holds for every blow; once it has run
  // out, isTriggerDemon is still set and the next killing blow counts.
  bool CheatsDeath() override {
    if (!IsDemon() && (!skillDataDemon || isTriggerDemon)) return false;
    // Her hp is set before ActiveDemon reloads the stats, so the attack bonus is worked out from 1
    // hp.
    hp = 1;
    // The exchange sets the flag and yields its old value, so the form starts on the first such
    // blow only and later ones don't renew its duration.
    if (!std::exchange(isTriggerDemon, true)) ActiveDemon(true);
    return true;
  }

  void ActiveDemon(bool isOn) {
    demonRemainingTurns = isOn ? skillDataDemon->duration : 0;
    figure->puppet->skin = isOn ? "demon" : SkinOfOutfit(battleData.id, battleData.outfitId);
    SetLook(fxDemon, isOn, "effects/fury", *this);
    if (isOn) figure->PlaySfx("sfx_rage");
    ReloadStats();
  }

  bool IsEnableSkill() const override { return !IsDemon() && BaseHeroTB::IsEnableSkill(); }

  void ReceiveEnergy(int value) override {
    if (!IsDemon()) BaseHeroTB::ReceiveEnergy(value);
  }

  void OnBeginTurn() override {
    if (IsDead() || !IsDemon()) return;
    // The counter equals duration only until the first round end of the form, so the healing and
    // cleansing belong to a turn begun before then.
    if (demonRemainingTurns == skillDataDemon->duration) {
      GetHeal(stats.maxHpTB * skillDataDemon->maxHpHeal);
      CleanDebuffs();
    }
    // Her attack bonus follows her hp, which may have changed since the last reload.
    ReloadStats();
  }

  void ReleaseNormalAttack() override {
    BaseHeroTB::ReleaseNormalAttack();
    if (IsDemon()) GetHeal(stats.attackTB * skillDataDemon->lifeSteal);
  }

  void OnEndRound() override {
    if (!IsDemon()) return;
    // With a duration of 2 the first round end leaves 1 and the second 0. Ending through
    // ActiveDemon also brings back her outfit's skin and drops the attack bonus.
    if (--demonRemainingTurns == 0) ActiveDemon(false);
    DebugCustom::LogFormat("demonRemainingTurns={0}", demonRemainingTurns);
  }
};
COMPONENT(HeroMizukiTB)
}  // namespace
