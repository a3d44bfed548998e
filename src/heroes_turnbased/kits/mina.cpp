// Mina's phoenixes set random enemies on fire and may stun those who burn already.
#include "heroes_turnbased/hero_kit_tb.h"

// Spreads burning among the enemies and draws strength from it. The ultimate and the passive's
// normal attack both put burns on their targets, and IsBurning is the shared test behind the stun,
// the silence and the permanent bonuses. Those bonuses are counted afresh whenever the stats are
// loaded, which OnAHeroEndTurn asks for after each turn. The signature item supplies the team
// buff, the silence and the bonuses through separate perks.
struct SK_MinaActiveTB : UltimateTB {
  float damageMultiplyBurn = 0, rateStun = 0;
  int numberTargets = 0, durationBurn = 0, durationStun = 0;
  FIELDS_OF(UltimateTB, numberTargets, damageMultiplyBurn, durationBurn, rateStun, durationStun)
};
struct SK_MinaPassiveTB_1 : BaseSkillData {
  float damageMultiply = 0, rateBurn = 0, damageMultiplyBurn = 0;
  int numberTargets = 0, durationBurn = 0;
  FIELDS_OF(BaseSkillData, numberTargets, damageMultiply, rateBurn, damageMultiplyBurn, durationBurn)
};
struct SI_Mina : SignatureItemData {
  float buffAttackTeam = 0, rateSilence = 0, critRatePerUnit = 0, critRateMax = 0;
  float critDamagePerUnit = 0, critDamageMax = 0;
  int durationBuffTeam = 0, durationSilence = 0, speedPerUnit = 0;

  std::vector<StatsAdjustmentDataTB> GetTeamBuffs(BaseUnitTB& unit) const {
    return {{unit, {Stat::ATTACK_PERCENT_TB, buffAttackTeam}, durationBuffTeam}};
  }
  // The unit is the one who causes the silence; the victim is whoever takes the list.
  std::vector<CrowdControlDataTB> GetDebuffs(BaseUnitTB& unit) const {
    return {{unit, CrowdControlType::SILENT, durationSilence, rateSilence}};
  }
  // Critical rate and damage are capped, speed isn't. With 3 burning units, 0.05 critical rate
  // each and a cap of 0.12 the rate is 0.12 and not 0.15, while 2 speed each gives the full 6.
  // With none burning all three are zero.
  StatsModifiers GetPermanentModifiers(int burntUnits) const {
    const float units = float(burntUnits);
    return {{Stat::CRIT_RATE_TB, std::min(critRatePerUnit * units, critRateMax)},
            {Stat::CRIT_DAMAGE_TB, std::min(critDamagePerUnit * units, critDamageMax)},
            {Stat::SPEED_TB, float(speedPerUnit) * units}};
  }
  FIELDS_OF(SignatureItemData, buffAttackTeam, durationBuffTeam, rateSilence, durationSilence, critRatePerUnit,
            critRateMax, critDamagePerUnit, critDamageMax, speedPerUnit)
};
RECORDS(MinaTB, SK_MinaActiveTB, SK_MinaPassiveTB_1, SI_Mina)

namespace {
class HeroMinaTB : public BaseHeroTB {
  KitSkillTB<SK_MinaActiveTB> skillDataUltimate{*this};
  KitSkillTB<SK_MinaPassiveTB_1> skillDataNormalAttack{*this};
  SignatureTB<SI_Mina> signatureItemData{*this};

  // Static, so that it can be handed to Where as a plain function. It doesn't ask who lit the
  // fire.
  static bool IsBurning(const BaseUnitTB& unit) { return unit.damageOverTimeController.Has(DamageOverTimeType::BURN); }

  UnitsTB GetActiveSkillTargets() override { return RandomEnemies(skillDataUltimate->numberTargets); }

  Routine CastSkill() override {
    // Kept from before the flight, as the line on which the birds fly on is drawn from here.
    const Vec2 from = figure->Muzzle();
    ShakeCamera(.15f, .5f);
    co_await Shoot(skillTargets, .5f);
    for (const Ref<BaseUnitTB>& target : skillTargets) {
      // Has to come before the strike, which brings a burn of its own; afterwards a target set
      // alight just now could count as one that burned before.
      if (IsBurning(*target))
        target->TakeCCs(
            {Control(CrowdControlType::STUN, skillDataUltimate->durationStun, skillDataUltimate->rateStun)});
      const auto burn = Dot(AttackTypeTB::ACTIVE_SKILL, DamageOverTimeType::BURN, skillDataUltimate->durationBurn,
                            skillDataUltimate->damageMultiplyBurn);
      Strike(*target, Ultimate({.damageMultiply = skillDataUltimate->damageMultiply,
                                .critType = AttackCritType::None,
                                .damageOverTime = {burn}}));
      const Vec2 through = target->GetCenterBodyPoint();
      // The bird flies on for 20 units past the target in the same direction. From (0, 0) through
      // (3, 4) the direction is (0.6, 0.8), so it ends at (15, 20). It isn't awaited, so the loop
      // goes straight on.
      Launch(through, through + (through - from).Normal() * 20, 1);
      if (Perk(1)) BuffAllies(signatureItemData->GetTeamBuffs(*this));
    }
    PlayImpact();
  }

  UnitsTB GetNormalAttackTargets() override {
    // The passive changes both who is hit and, in GetNormalAttackData, how hard; without it both
    // stay with the base class.
    return skillDataNormalAttack ? RandomEnemies(skillDataNormalAttack->numberTargets)
                                 : BaseHeroTB::GetNormalAttackTargets();
  }

  AttackDataTB GetNormalAttackData(const BaseUnitTB& target) override {
    AttackDataTB attack = BaseHeroTB::GetNormalAttackData(target);
    if (!skillDataNormalAttack) return attack;
    // Replaces the multiplier of the base class, which allows a weaker hit when it is spread over
    // several targets.
    attack.damageMultiply = skillDataNormalAttack->damageMultiply;
    // This burn comes only with a chance, whereas the ultimate gives no odds for its own.
    attack.damageOverTime = {Dot(AttackTypeTB::PASSIVE_SKILL, DamageOverTimeType::BURN,
                                 skillDataNormalAttack->durationBurn, skillDataNormalAttack->damageMultiplyBurn,
                                 {.chance = skillDataNormalAttack->rateBurn})};
    return attack;
  }

  void OnHeroTakeDamage(const ProcessedAttackDataTB& hit) override {
    // Only her own direct hits count, and the victim must be burning when this is called. An
    // ally's fire will do as well as hers.
    if (Perk(2) && IsMine(hit) && hit.IsBySkillOrAttack() && IsBurning(*hit.victim))
      hit.victim->TakeCCs(signatureItemData->GetDebuffs(*this));
  }

  void OnAHeroEndTurn(const BaseUnitTB&) override { ReloadStats(); }  // others may burn now

  void LoadPermanentModifiers() override {
    BaseHeroTB::LoadPermanentModifiers();
    // Counts the burning among the mode's living heroes without asking for their side. The bonus
    // goes on top of what the base has loaded and follows the count both up and down.
    if (Perk(3))
      modifiers += signatureItemData->GetPermanentModifiers(int(Where(mode->GetAliveHeroes(), IsBurning).size()));
  }
};
COMPONENT(HeroMinaTB)
}  // namespace
