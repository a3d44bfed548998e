// Relics that act when something happens in a battle. Nothing that they do has an attacker.
#include <algorithm>

#include "battle_turnbased/combat/unit_figure_tb.h"
#include "battle_turnbased/controller/base_mode_tb.h"
#include "battle_turnbased/relics/acting_relic.h"

namespace {
// A relic at its moment: what there is to do, and then what each one does.
struct RelicDeed {
  const ActingRelic& relic;
  const RelicEvent& event;
  BaseModeTB& mode = relic.controller.mode;
  const RelicData& kind = relic.kind;
  const float value = relic.Value();

  UnitsTB Allies() const { return mode.GetAliveHeroes(true); }
  UnitsTB Foes() const { return mode.GetAliveHeroes(false); }
  bool HasFoeDied() const { return !event.unit->isTeamA; }

  void Heal(const UnitsTB& units) const {
    for (const Ref<BaseUnitTB>& unit : units) unit->GetHeal(unit->stats.maxHpTB * value);
  }
  void Charge(const UnitsTB& units) const {
    for (const Ref<BaseUnitTB>& unit : units) unit->ReceiveEnergy(int(value));
  }
  void Buff(StatsModifierType stat, int turns, int maxStacks = 1) const {
    for (const Ref<BaseUnitTB>& ally : Allies())
      ally->TakeBuffs({{.modifier = {stat, value}, .duration = turns, .maxStacks = maxStacks}});
  }
  static ProcessedAttackDataTB Hit(BaseUnitTB& victim, float damage) {
    return {{AttackTypeTB::RELIC, DamageTypeTB::HP_PERCENT, damage}, {}, victim};
  }

  // ---- when the battle begins or ends
  void HealAll() const { Heal(Allies()); }
  void ChargeAll() const { Charge(Allies()); }
  void RapidCharge() const { Charge(Highest(Allies(), 1, &Stats::speedTB)); }
  void HastyWind() const { Buff(StatsModifierType::SPEED_TB, 1); }
  void WellPrepared() const {
    for (const Ref<BaseUnitTB>& ally : Allies())
      ally->TakeEffectOverTime({{.type = EffectOverTimeType::RELIC_WELL_PREPARED_SHIELD,
                                 .value = ally->stats.maxHpTB * value,
                                 .isUnique = true}});
  }
  void DeathStare() const {
    for (const Ref<BaseUnitTB>& foe : mode.GetRandomAliveHeroes(false, 1))
      foe->TakeDebuffs({{.modifier = {StatsModifierType::AMPLIFY_DAMAGE_TAKEN_TB, value}, .duration = kind.duration}});
  }
  void IceAge() const {
    for (const Ref<BaseUnitTB>& foe : mode.GetAliveFrontlineHeroes(false))
      foe->TakeCCs({{.type = CrowdControlType::FREEZE, .duration = int(value)}});
  }

  // ---- between rounds
  void LightningStorm() const {
    for (const Ref<BaseUnitTB>& foe : Foes()) {
      foe->TakeDamage(Hit(*foe, foe->stats.maxHpTB * value), true);
      foe->TakeCCs({{.type = CrowdControlType::STUN, .duration = kind.durationStun, .chance = kind.rate}});
      EffectController::Instance()->SpawnFx("effects/thunderbolt", foe->Feet());
    }
  }
  void SkillfulCasting() const { Charge(FirstBy(Allies(), 1, std::mem_fn(&BaseUnitTB::energy))); }
  void BattlefieldSupply() const {
    if (event.roundIndex == 1) Heal(Weakest(Allies(), 1));
  }
  void RopeADope() const {
    if (event.roundIndex == 2) ChargeAll();
  }
  void CumulativeFury() const {
    if (event.roundIndex == 3) Buff(StatsModifierType::ATTACK_PERCENT_TB, kind.duration);
  }
  void HolyHealing() const {
    if (event.roundIndex % 2 == 0) return;
    for (const Ref<BaseUnitTB>& ally : FirstBy(Allies(), 1, std::mem_fn(&BaseUnitTB::HpPercent)))
      ally->GetHeal(ally->stats.maxHpTB * (1 - ally->HpPercent()) * value);
  }
  void GrimReaper() const {
    for (const Ref<BaseUnitTB>& foe : Foes()) {
      if (foe->IsDead() || foe->HpPercent() >= value) continue;
      EffectController::Instance()->SpawnFx("effects/reaping", foe->Feet());
      foe->Kill(Hit(*foe, foe->hp));
    }
  }
  void CurseOfAnergy() const {
    for (const Ref<BaseUnitTB>& foe : mode.GetRandomAliveHeroes(false, kind.targets)) foe->LoseEnergy(int(value));
  }

  // ---- in the fight
  void Avanger() const { Buff(StatsModifierType::AMPLIFY_DAMAGE_DEALT_TB, kind.duration); }
  void HeroesNeverDie() const {
    if (!HasFoeDied()) HealAll();
  }
  void VictoriousPursuit() const {
    if (HasFoeDied()) HealAll();
  }
  void VictoryMomemtum() const {
    if (HasFoeDied()) Buff(StatsModifierType::ATTACK_PERCENT_TB, kind.duration, kind.maxCount);
  }
  void TorrentOfEnergy() const {
    if (event.unit->isTeamA && !std::exchange(relic.controller.isActivedTorrentOfEnergy, true)) Charge({*event.unit});
  }
  void TrueStrike() const {
    BaseUnitTB& victim = *event.hit->victim;
    if (victim.IsDead() || !event.hit->IsBySkillOrAttack() || !chance.Roll(kind.rate)) return;
    const ProcessedAttackDataTB extra = Hit(victim, victim.stats.maxHpTB * value);
    victim.TakeDamage(extra, false);
    mode.After(.2f, [extra] { extra.victim->figure->ShowTextDamage(extra); });  // clear of the first hit's number
  }
};

struct BattleRelic {
  RelicID id;
  RelicMoment moment;
  void (RelicDeed::*act)() const;
};
}  // namespace

void ActingRelic::React(const RelicEvent& event) const {
  using enum RelicID;
  using enum RelicMoment;
  static constexpr BattleRelic kRelics[] = {{ReadyToGo, BEGIN_BATTLE, &RelicDeed::ChargeAll},
                                            {WarPreparation, BEGIN_BATTLE, &RelicDeed::HealAll},
                                            {WellPrepared, BEGIN_BATTLE, &RelicDeed::WellPrepared},
                                            {DeathStare, BEGIN_BATTLE, &RelicDeed::DeathStare},
                                            {RapidCharge, BEGIN_BATTLE, &RelicDeed::RapidCharge},
                                            {IceAge, BEGIN_BATTLE, &RelicDeed::IceAge},
                                            {HastyWind, BEGIN_BATTLE, &RelicDeed::HastyWind},
                                            {LightningStorm, BEGIN_ROUND, &RelicDeed::LightningStorm},
                                            {SkillfulCasting, END_ROUND, &RelicDeed::SkillfulCasting},
                                            {BattlefieldSupply, END_ROUND, &RelicDeed::BattlefieldSupply},
                                            {RopeADope, END_ROUND, &RelicDeed::RopeADope},
                                            {CumulativeFury, END_ROUND, &RelicDeed::CumulativeFury},
                                            {HolyHealing, END_ROUND, &RelicDeed::HolyHealing},
                                            {GrimReaper, END_ROUND, &RelicDeed::GrimReaper},
                                            {CurseOfAnergy, END_ROUND, &RelicDeed::CurseOfAnergy},
                                            {TorrentOfEnergy, ULTIMATE, &RelicDeed::TorrentOfEnergy},
                                            {TrueStrike, DAMAGE, &RelicDeed::TrueStrike},
                                            {Avanger, DEATH, &RelicDeed::Avanger},
                                            {HeroesNeverDie, DEATH, &RelicDeed::HeroesNeverDie},
                                            {VictoriousPursuit, DEATH, &RelicDeed::VictoriousPursuit},
                                            {VictoryMomemtum, DEATH, &RelicDeed::VictoryMomemtum},
                                            {RecuperateEnergy, END_BATTLE, &RelicDeed::ChargeAll},
                                            {WeatherTheStorm, END_BATTLE, &RelicDeed::HealAll}};
  const auto found = std::ranges::find(kRelics, kind.id, &BattleRelic::id);
  if (found != std::end(kRelics) && found->moment == event.moment) (RelicDeed{*this, event}.*found->act)();
}
