#include "battle_realtime/skills/kit_skill.h"

#include "battle_realtime/combat/base_player.h"

SkillEffects::SkillEffects(const BaseSkillData& skill, BaseUnit& unit) {
  for (const auto& effect : skill.crowdControl)
    if (effect.chance > 0)
      crowdControl.push_back({.attacker = unit,
                              .type = effect.type,
                              .duration = effect.duration,
                              .chance = effect.chance,
                              .value = effect.value});
  for (const auto& effect : skill.damageOverTime)
    if (effect.chance > 0)
      damageOverTime.push_back({.attacker = unit,
                                .type = effect.type,
                                .duration = effect.duration,
                                .damage = effect.value * unit.stats.DamagePerSecond(),
                                .chance = effect.chance,
                                .maxStacks = effect.maxStacks});
  const auto add = [&](const auto& from, std::vector<StatsAdjustmentData>& to) {
    for (const auto& effect : from)
      if (effect.chance > 0)
        to.push_back({.attacker = unit,
                      .modifier = {effect.type, effect.value},
                      .duration = effect.duration,
                      .chance = effect.chance,
                      .maxStacks = effect.maxStacks});
  };
  add(skill.debuffs, debuffs);
  add(skill.buffs, buffs);
}

void SkillEffects::PutOn(AttackData& attack) const {
  attack.listCrowdControlData = crowdControl;
  attack.listDamageOverTimeData = damageOverTime;
  attack.listStatsAdjustmentData = debuffs;
}

const BaseSkillData* AnyKitSkill::Data() const {
  if (!data) data = unit.FindSkill(isOfClass);
  return *data;
}

const SkillEffects& AnyKitSkill::Effects() const {
  if (!effects) effects.emplace(*Data(), unit);
  return *effects;
}
