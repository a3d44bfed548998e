// Mercury's geysers strike all enemies and may slow them. When he falls he stands up again, angrier and easier to hurt.
#include "core/audio_tag.h"
#include "heroes_turnbased/hero_kit_tb.h"

// Strikes with an ultimate that can't be critical and may slow the enemies and lower their
// critical rate, and keeps count of how often the hero may come back. Init sets that count,
// MayRevive reports whether one is left, and OnAHeroEndTurn spends it once he is dead. Normal
// attacks weaken the target and sharpen himself. The signature item adds a second revival with
// numbers of its own, buffs for the team and sure critical hits on one faction.
struct SK_MercuryTB_Active : UltimateTB {
  float rateDebuff = 0, debuffSpeed = 0, debuffCrit = 0;
  int durationDebuff = 0;
  FIELDS_OF(UltimateTB, rateDebuff, debuffSpeed, debuffCrit, durationDebuff)
};
struct SK_MercuryTB_Passive_2 : BaseSkillData {
  float debuffAttack = 0, buffCritRate = 0;
  int durationDebuff = 0;
  FIELDS_OF(BaseSkillData, debuffAttack, buffCritRate, durationDebuff)
};
struct SK_MercuryTB_Passive_3 : BaseSkillData {
  float hpRevive = 0, increaseAttack = 0, amplifyDamageTaken = 0;
  int duration = 0;
  FIELDS_OF(BaseSkillData, hpRevive, increaseAttack, duration, amplifyDamageTaken)
};
struct SI_Mercury : SignatureItemData {
  float buffSpeed = 0, buffCritRate = 0, hpRevive = 0, amplifyDamageTaken = 0;
  int durationBuff = 0;

  // The unit is the giver and not the receiver; both buffs share one duration.
  std::vector<StatsAdjustmentDataTB> GetUltimateBuffs(BaseUnitTB& unit) const {
    return {{unit, {Stat::SPEED_PERCENT_TB, buffSpeed}, durationBuff},
            {unit, {Stat::CRIT_RATE_TB, buffCritRate}, durationBuff}};
  }
  FIELDS_OF(SignatureItemData, buffSpeed, buffCritRate, durationBuff, hpRevive, amplifyDamageTaken)
};
RECORDS(MercuryTB, SK_MercuryTB_Active, SK_MercuryTB_Passive_2, SK_MercuryTB_Passive_3, SI_Mercury)

namespace {
class HeroMercuryTB : public BaseHeroTB {
  KitSkillTB<SK_MercuryTB_Active> skillDataUltimate{*this};
  KitSkillTB<SK_MercuryTB_Passive_2> skillDataNormalAttack{*this};
  KitSkillTB<SK_MercuryTB_Passive_3> skillDataRevive{*this};
  SignatureTB<SI_Mercury> signatureItemData{*this};
  // Set in Init and lowered only by a revival, so it holds for the whole battle.
  int remainingRevives = 0;

  void Init(const SlotDataTB& slot, bool isInTeamA, BaseModeTB& battle) override {
    BaseHeroTB::Init(slot, isInTeamA, battle);
    // Asked after the base Init, which has been given the slot by then.
    remainingRevives = Perk(3) ? 2 : 1;
  }

  Routine CastSkill() override {
    // Both debuffs carry the same chance, while the damage doesn't depend on it.
    const Odds odds{.chance = skillDataUltimate->rateDebuff};
    StrikeAll(skillTargets, Ultimate({.damageMultiply = skillDataUltimate->damageMultiply,
                                      .critType = AttackCritType::None,
                                      .debuffs = {Change(Stat::SPEED_PERCENT_TB, -skillDataUltimate->debuffSpeed,
                                                         skillDataUltimate->durationDebuff, odds),
                                                  Change(Stat::CRIT_RATE_TB, -skillDataUltimate->debuffCrit,
                                                         skillDataUltimate->durationDebuff, odds)}}));
    // Given after the strike, so the ultimate that brings these buffs gains nothing from them.
    if (Perk(2)) BuffAllies(signatureItemData->GetUltimateBuffs(*this));
    PlayImpact();
    co_await Linger(1);
  }

  AttackDataTB GetNormalAttackData(const BaseUnitTB& target) override {
    AttackDataTB attack = BaseHeroTB::GetNormalAttackData(target);
    if (!skillDataNormalAttack) return attack;
    // Stands behind the passive's check, so the perk does nothing without the passive.
    if (Perk(1) && target.factionType == FactionType::DARK) attack.critType = AttackCritType::AlwaysCrit;
    attack.debuffs = {
        Change(Stat::ATTACK_PERCENT_TB, -skillDataNormalAttack->debuffAttack, skillDataNormalAttack->durationDebuff)};
    return attack;
  }

  void ReleaseNormalAttack() override {
    BaseHeroTB::ReleaseNormalAttack();
    // Uses the duration of the debuff for his own buff too, so one number in the record steers
    // both.
    if (skillDataNormalAttack)
      TakeBuffs(
          {Change(Stat::CRIT_RATE_TB, skillDataNormalAttack->buffCritRate, skillDataNormalAttack->durationDebuff)});
  }

  // Needs both the passive and a revival left, and it is the condition that OnAHeroEndTurn checks.
  bool MayRevive() const override { return skillDataRevive && remainingRevives > 0; }

  // Before the living are counted, so that his side has not lost.
  void OnAHeroEndTurn(const BaseUnitTB&) override {
    // Called when some hero's turn ends, not just his own, so he needn't wait for a turn that a
    // dead hero may not get. While he lives it leaves at once.
    if (!IsDead() || !MayRevive()) return;
    // Spent before he stands up, so MayRevive already gives the new answer during the revival.
    // With the third perk the count goes from 2 to 1 and then to 0.
    --remainingRevives;
    figure->PlaySfx(AudioTag::SFX_POWER_UP);
    // The perk swaps in the item's HP, and further down its damage taken; the attack and the
    // duration still come from the passive.
    Revive(Perk(3) ? signatureItemData->hpRevive : skillDataRevive->hpRevive);
    // Follows Revive, so he is back on his feet when he takes the buff.
    TakeBuffs({Change(Stat::ATTACK_PERCENT_TB, skillDataRevive->increaseAttack, skillDataRevive->duration)});
    const float amplified = Perk(3) ? signatureItemData->amplifyDamageTaken : skillDataRevive->amplifyDamageTaken;
    // A positive number that works against him, which is why it goes in as a debuff. It has the
    // same duration as the attack buff, so the price lasts as long as the gain.
    TakeDebuffs({{.modifier = {Stat::AMPLIFY_DAMAGE_TAKEN_TB, amplified}, .duration = skillDataRevive->duration}});
    Fx("effects/level_up", *this);
    DebugCustom::LogFormat("{0} REVIVE DONE remainingRevies={1}", object.name, remainingRevives);
  }
};
COMPONENT(HeroMercuryTB)
}  // namespace
