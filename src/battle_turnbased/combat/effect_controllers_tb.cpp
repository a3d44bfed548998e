/*
 * Holds what is particular to each sort of lasting effect: whether it lands, which effects count
 * as alike, how it looks, and what happens when a kind begins or ends. Effects are held by kind,
 * each kind with its list of stacks. From these lists the unit gets its ticks, its stat modifiers,
 * its healing and its shield points. Shields are also used up here, stack by stack, as damage
 * comes in.
 */
#include "battle_turnbased/combat/effect_controllers_tb.h"

#include <cmath>

#include "battle_turnbased/combat/base_unit_tb.h"
#include "core/debug_custom.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"

namespace {
constexpr Vec2 kOverHead{0, 1.5f};  // clear of the eyes

// NaN has to be refused by name: once in a sum, it would spread to everything computed from it.
// Negative values pass.
bool IsSomething(float value) { return value != 0 && !std::isnan(value); }

DamageTypeTB DamageOf(DamageOverTimeType type) {
  switch (type) {
    case DamageOverTimeType::BURN: return DamageTypeTB::BURN;
    case DamageOverTimeType::POISON: return DamageTypeTB::POISON;
    case DamageOverTimeType::BLEED: return DamageTypeTB::BLEED;
  }
  return DamageTypeTB::ATTACK_BASED;
}
}  // namespace

Ref<BaseEffect> ShowOn(BaseUnitTB& unit, const EffectLook& look) {
  return EffectController::Instance()->SpawnFx(look.model, unit.object, look.away);
}

// ---- stuns and the like
bool CrowdControlControllerTB::IsHardCC(CrowdControlType type) {
  return type == CrowdControlType::STUN || type == CrowdControlType::FREEZE || type == CrowdControlType::PARALYZE ||
         type == CrowdControlType::PETRIFY;
}

bool CrowdControlControllerTB::IsDisableAction() const {
  // One kind that costs the turn is enough; silence and disarming are not among them.
  return std::ranges::any_of(Held(), IsHardCC, &HeldKind::kind);
}

bool CrowdControlControllerTB::Lands(const CrowdControlDataTB& effect) const {
  const Stats& stats = unit.stats;
  // The first immunity keeps off every type, the second only stuns. Both are settled before chance
  // is asked.
  const bool isImmune = stats.immuneEffects > 0 || (effect.type == CrowdControlType::STUN && stats.immunityStunTB > 0);
  if (isImmune || unit.IsImmuneToCC(effect)) return false;
  // Resistance scales the chance: .8 against a resistance of .25 leaves .6. From a resistance of 1
  // nothing lands, and a negative one doesn't help the attacker.
  return chance.Roll(effect.chance * (1 - std::clamp(stats.ccResistanceTB, 0.f, 1.f)));
}

EffectLook CrowdControlControllerTB::LookOf(CrowdControlType type) const {
  switch (type) {
    case CrowdControlType::STUN: return {"effects/stun", kOverHead};
    case CrowdControlType::SILENT: return {"effects/silent", kOverHead};
    case CrowdControlType::PARALYZE: return {"effects/paralyze"};
    default: return {};
  }
}

void CrowdControlControllerTB::OnKindBegins(const CrowdControlDataTB& first) {
  // The unit is told of every kind, while the event goes out only for those that cost a turn.
  unit.ProcessCrowdControl(first.type);
  if (IsHardCC(first.type)) PostEvent(EventID::HeroTakeHardCC, HardCCTakenData{unit, first});
}

// ---- burns, poison, bleeding
std::vector<AttackDataTB> DamageOverTimeControllerTB::GetHits() const {
  std::vector<AttackDataTB> hits;
  for (const HeldKind& one : Held())
    for (const DamageOverTimeDataTB& stack : one.effects) {
      // Stacks with the same attacker and attack type join into one hit: two burns of .3 become a
      // single tick of .6. The victim's pending initial damage is added per hit, so it counts once
      // for them and not once per stack.
      const auto same = std::find_if(hits.begin(), hits.end(), [&](const AttackDataTB& hit) {
        return hit.attacker == stack.attacker && hit.attackType == stack.attackType;
      });
      if (same != hits.end())
        same->damageMultiply += stack.damageMultiply;
      else
        hits.push_back({.attacker = stack.attacker,
                        .attackType = stack.attackType,
                        .damageType = DamageOf(one.kind),
                        .damageMultiply = stack.damageMultiply});
    }
  return hits;
}

bool DamageOverTimeControllerTB::IsAlike(const DamageOverTimeDataTB& one, const DamageOverTimeDataTB& other) const {
  // The values have to be exactly equal: burns of .3 and .31 are not alike.
  return one.attackType == other.attackType && one.damageMultiply == other.damageMultiply;
}

EffectLook DamageOverTimeControllerTB::LookOf(DamageOverTimeType type) const {
  switch (type) {
    case DamageOverTimeType::BURN: return {"effects/burn"};
    case DamageOverTimeType::POISON: return {"effects/poison"};
    case DamageOverTimeType::BLEED: return {"effects/bleed"};
  }
  return {};
}

// ---- shields, healing, marks
bool EffectOverTimeControllerTB::Lands(const EffectOverTimeDataTB& effect) const {
  // This goes for marks too: one of which only the presence is asked still needs a value other
  // than 0 to land. It is checked first, so chance is not asked in vain.
  return IsSomething(effect.value) && TurnEffects::Lands(effect);
}

bool EffectOverTimeControllerTB::IsAlike(const EffectOverTimeDataTB& one, const EffectOverTimeDataTB& other) const {
  return one.value == other.value && one.maxStacks == other.maxStacks;
}

EffectLook EffectOverTimeControllerTB::LookOf(EffectOverTimeType type) const {
  if (type == EffectOverTimeType::SHIELD_WATER_TRITON) return {"effects/shield_water"};
  return {IsShield(type) ? "effects/shield" : ""};
}

void EffectOverTimeControllerTB::OnKindEnds(EffectOverTimeType type) {
  if (IsShield(type)) unit.BreakShield(type);
}

float EffectOverTimeControllerTB::GetValue(EffectOverTimeType type) const {
  // Stacks add up: heals of 200 and 300 give 500 in one turn. A kind that isn't held gives 0.
  float sum = 0;
  if (const HeldKind* one = Find(type))
    for (const EffectOverTimeDataTB& effect : one->effects) sum += effect.value;
  return sum;
}

float EffectOverTimeControllerTB::GetValueShield() const {
  float sum = 0;
  for (const HeldKind& one : Held())
    if (IsShield(one.kind)) sum += GetValue(one.kind);
  return sum;
}

void EffectOverTimeControllerTB::ReduceValueShield(float damage) {
  // The kinds are noted first because ReduceValue may remove one, which would change Held() in the
  // middle of a loop over it.
  std::vector<EffectOverTimeType> shields;
  for (const HeldKind& one : Held())
    if (IsShield(one.kind)) shields.push_back(one.kind);
  // What one kind can't take passes to the next: 250 damage on shields of 100 and 300 ends the
  // first and leaves 150 of the second.
  for (const EffectOverTimeType shield : shields)
    if (damage > 0) damage = ReduceValue(shield, damage);
}

// Returns what is left of the amount once this kind is used up, or 0 if the kind has held.
float EffectOverTimeControllerTB::ReduceValue(EffectOverTimeType type, float amount) {
  // The end of an earlier shield runs the unit's own BreakShield, so a kind noted before may be
  // gone by now.
  if (!Has(type)) return amount;
  std::vector<EffectOverTimeDataTB>& effects = Find(type)->effects;
  // Goes from the last stack backwards: with 100 and 200 held, an amount of 250 removes the 200
  // and leaves 50 of the 100. A stack that is matched exactly goes too, so none stays behind with
  // 0.
  while (!effects.empty() && amount >= effects.back().value) {
    amount -= effects.back().value;
    effects.pop_back();
  }
  if (effects.empty()) {
    // The list that effects refers to belongs to this kind, so it must not be touched after this.
    RemoveEffect(type);
    return amount;
  }
  effects.back().value -= amount;
  return 0;
}

// ---- buffs and debuffs
bool StatsAdjustmentsTB::Lands(const StatsAdjustmentDataTB& effect) const {
  return IsSomething(effect.modifier.value) && TurnEffects::Lands(effect);
}

bool StatsAdjustmentsTB::IsAlike(const StatsAdjustmentDataTB& one, const StatsAdjustmentDataTB& other) const {
  return one.modifier.value == other.modifier.value && one.maxStacks == other.maxStacks;
}

void StatsAdjustmentsTB::OnKindBegins(const StatsAdjustmentDataTB& first) {
  // Only reported: the modifier works all the same, it just has no icon.
  if (GetIconStatus(first.Kind()) == IconStatusTypeTB::NONE)
    DebugCustom::LogError("No define type=" + NameOf(first.Kind()));
}

void StatsAdjustmentsTB::RemainModifiers() const {
  // Each stack adds its modifier in full, so three stacks make three entries. The list must have
  // been emptied before, as ReloadStats does.
  for (const HeldKind& one : Held())
    for (const StatsAdjustmentDataTB& effect : one.effects) unit.AddModifier(effect.modifier);
}

bool DebuffControllerTB::Lands(const StatsAdjustmentDataTB& effect) const {
  // The unit's own immunity comes first, so a debuff that it refuses never gets as far as the
  // roll.
  return !unit.IsImmuneToDebuff(effect) && StatsAdjustmentsTB::Lands(effect);
}
