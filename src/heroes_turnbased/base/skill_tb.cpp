/*
 * Turns the effect lists in a skill's table into the data that combat works with, naming the hero
 * as the attacker of what is given. Data() asks the hero for the skill anew on each call, so
 * nothing is remembered here. A caller tests the skill for being unlocked before asking for its
 * lists; EffectsOverTime alone copes with a locked one. PutOn gathers the harmful lists onto one
 * attack.
 */
#include "heroes_turnbased/base/skill_tb.h"

#include "heroes_turnbased/base/base_hero_tb.h"

const BaseSkillData* AnySkillTB::Data() const { return hero.FindSkill(fits); }

std::vector<CrowdControlDataTB> AnySkillTB::CrowdControl() const {
  std::vector<CrowdControlDataTB> given;
  for (const auto& effect : Data()->crowdControl)
    given.push_back({.attacker = hero, .type = effect.type, .duration = int(effect.duration), .chance = effect.chance});
  return given;
}

// The attack type is settled once from the skill itself, so the whole list counts as active or as
// passive.
std::vector<DamageOverTimeDataTB> AnySkillTB::DamageOverTime() const {
  const AttackTypeTB attackType = Data()->IsActiveSkill() ? AttackTypeTB::ACTIVE_SKILL : AttackTypeTB::PASSIVE_SKILL;
  std::vector<DamageOverTimeDataTB> given;
  for (const auto& effect : Data()->damageOverTime)
    given.push_back({.attacker = hero,
                     .attackType = attackType,
                     .type = effect.type,
                     .duration = int(effect.duration),
                     .damageMultiply = effect.value,
                     .chance = effect.chance,
                     .maxStacks = effect.maxStacks});
  return given;
}

std::vector<StatsAdjustmentDataTB> AnySkillTB::Adjustments(
    const std::vector<SkillEffect<StatsModifierType>>& effects) const {
  std::vector<StatsAdjustmentDataTB> given;
  for (const auto& effect : effects)
    given.push_back({.attacker = hero,
                     .modifier = {effect.type, effect.value},
                     .duration = int(effect.duration),
                     .chance = effect.chance,
                     .maxStacks = effect.maxStacks});
  return given;
}

std::vector<EffectOverTimeDataTB> AnySkillTB::EffectsOverTime() const {
  // The cast gives null both for a locked skill and for one that isn't a BaseSkillDataTB, and
  // either way the list comes back empty.
  const auto* skill = dynamic_cast<const BaseSkillDataTB*>(Data());
  std::vector<EffectOverTimeDataTB> given;
  if (!skill) return given;
  // The table holds shares of attack, and the amount is worked out here: .5 with an attack of 200
  // gives 100. Later changes of his attack don't alter data already handed out.
  const float attack = hero.stats.attackTB;
  for (const auto& effect : skill->effectsOverTime)
    given.push_back({.attacker = hero,
                     .type = effect.type,
                     .duration = int(effect.duration),
                     .value = effect.value * attack,
                     .chance = effect.chance,
                     .maxStacks = effect.maxStacks});
  return given;
}

void AnySkillTB::PutOn(AttackDataTB& attack) const {
  // Appends, so what the attack already carries stays. A second PutOn of the same skill would list
  // its effects twice.
  const auto add = [](auto& to, const auto& more) { to.insert(to.end(), more.begin(), more.end()); };
  add(attack.crowdControl, CrowdControl());
  add(attack.damageOverTime, DamageOverTime());
  add(attack.debuffs, Debuffs());
}
