// What players read over a unit's head. Shields and stuns show around the unit itself.
#include "battle_turnbased/combat/base_unit_tb.h"

namespace {
// Both icons of one stat. NONE on a side means that a change in that direction shows nothing.
struct StatIcons {
  StatsModifierType stat;
  IconStatusTypeTB ofBuff, ofDebuff;
};

// Null for a stat without a row, which GetIconStatus turns into NONE. Flat and percent forms of a
// stat share their icons, so AddIcons has to merge them.
const StatIcons* FindStatIcons(StatsModifierType stat) {
  using enum IconStatusTypeTB;
  using Stat = StatsModifierType;
  static constexpr StatIcons kAll[] = {
      {Stat::ATTACK_TB, BUFF_ATTACK, DEBUFF_ATTACK},
      {Stat::ATTACK_PERCENT_TB, BUFF_ATTACK, DEBUFF_ATTACK},
      {Stat::DEF_TB, BUFF_DEF, DEBUFF_DEF},
      {Stat::DEF_PERCENT_TB, BUFF_DEF, DEBUFF_DEF},
      {Stat::SPEED_TB, BUFF_SPEED, DEBUFF_SPEED},
      {Stat::SPEED_PERCENT_TB, BUFF_SPEED, DEBUFF_SPEED},
      {Stat::CRIT_RATE_TB, BUFF_CRIT_RATE, DEBUFF_CRIT_RATE},
      {Stat::CRIT_DAMAGE_TB, BUFF_CRIT_DAMAGE, DEBUFF_CRIT_DAMAGE},
      {Stat::SKILL_DAMAGE_TB, BUFF_SKILL_DAMAGE, DEBUFF_SKILL_DAMAGE},
      {Stat::ACCURACY_TB, BUFF_ACCURACY, DEBUFF_ACCURACY},
      {Stat::PURE_DAMAGE_TB, BUFF_PURE_DAMAGE, DEBUFF_PURE_DAMAGE},
      {Stat::AMPLIFY_DAMAGE_DEALT_TB, BUFF_AMPLIFY_DAMAGE, NONE},
      {Stat::AMPLIFY_DAMAGE_TAKEN_TB, NONE, DEBUFF_AMPLIFY_DAMAGE_TAKEN},
      {Stat::BLOCK_TB, BUFF_BLOCK, DEBUFF_BLOCK},
      {Stat::DEF_BREAK_TB, BUFF_DEF_PIERCE, DEBUFF_DEF_PIERCE},
      {Stat::CC_RESISTANCE_TB, BUFF_CC_RESISTANCE, DEBUFF_CC_RESISTANCE},
      {Stat::DAMAGE_REDUCTION_TB, BUFF_REDUCE_DAMAGE, DEBUFF_REDUCE_DAMAGE},
      {Stat::HEAL_EFFECT_TB, BUFF_HEAL_EFFECT, DEBUFF_HEAL_EFFECT},
      {Stat::HEAL_RECEIVED_TB, BUFF_HEAL_EFFECT, DEBUFF_HEAL_EFFECT},
      {Stat::IGNORE_HEAL_TB, NONE, DEBUFF_IGNORE_HEAL},
  };
  const auto found = std::ranges::find(kAll, stat, &StatIcons::stat);
  return found == std::end(kAll) ? nullptr : found;
}

// Stats that share an icon show the stacks of the last of them.
template <class Effects>
void AddIcons(std::vector<IconStatusTB>& icons, const Effects& effects) {
  for (const auto& held : effects.Held()) {
    const IconStatusTB icon{effects.GetIconStatus(held.kind), int(held.effects.size())};
    // Has to be left out here: the status bar uses NONE for its own sign that more icons follow.
    if (icon.type == IconStatusTypeTB::NONE) continue;
    // With 3 stacks of ATTACK_TB and then 1 of ATTACK_PERCENT_TB, the attack icon keeps its place
    // and its count becomes 1, not 4.
    const auto same = std::ranges::find(icons, icon.type, &IconStatusTB::type);
    if (same == icons.end())
      icons.push_back(icon);
    else
      *same = icon;
  }
}
}  // namespace

// One table serves buffs and debuffs; isBuff, fixed when the controller is made, picks the side.
IconStatusTypeTB StatsAdjustmentsTB::GetIconStatus(StatsModifierType type) const {
  const StatIcons* icons = FindStatIcons(type);
  if (!icons) return IconStatusTypeTB::NONE;
  return isBuff ? icons->ofBuff : icons->ofDebuff;
}

IconStatusTypeTB DamageOverTimeControllerTB::GetIconStatus(DamageOverTimeType type) const {
  switch (type) {
    case DamageOverTimeType::BURN: return IconStatusTypeTB::BURN;
    case DamageOverTimeType::POISON: return IconStatusTypeTB::POISON;
    case DamageOverTimeType::BLEED: return IconStatusTypeTB::BLEED;
  }
  // Reached only by a value without a case above; AddIcons then skips it.
  return IconStatusTypeTB::NONE;
}

// Kinds that are not listed, shields among them, get no icon. A kind added here also needs a row
// in the status bar's FindSign, or its cell stays without a sprite and its description is left
// out.
IconStatusTypeTB EffectOverTimeControllerTB::GetIconStatus(EffectOverTimeType type) const {
  switch (type) {
    case EffectOverTimeType::HEAL_OVER_TIME: return IconStatusTypeTB::HEAL_OVER_TIME;
    case EffectOverTimeType::DEADPOOL_NINJA_SOUL: return IconStatusTypeTB::DEADPOOL_NINJA_SOUL;
    case EffectOverTimeType::RUBEUS_FRENZY: return IconStatusTypeTB::RUBEUS_FRENZY;
    case EffectOverTimeType::MIST_BLADE: return IconStatusTypeTB::MIST_BLADE;
    case EffectOverTimeType::SOPHIA_AMPLIFY_DAMAGE: return IconStatusTypeTB::SOPHIA_AMPLIFY_DAMAGE;
    case EffectOverTimeType::HEIRANI_PUNISH: return IconStatusTypeTB::HEIRANI_PUNISH;
    default: return IconStatusTypeTB::NONE;
  }
}

// The order matters: the bar shows the icons in it and cuts from the end when room is short.
// Effects over time are thus the first to go, then buffs, while burns and the like stay longest.
// The bar also compares this list with its last one, so a change of order alone refills the cells.
std::vector<IconStatusTB> BaseUnitTB::GetStatusIcons() const {
  std::vector<IconStatusTB> icons;
  AddIcons(icons, damageOverTimeController);
  // Of the crowd controls only this one gets an icon. Its count stays at the default of 1, however
  // many are held.
  if (ccController.Has(CrowdControlType::DISARM)) icons.push_back({IconStatusTypeTB::DISARM});
  AddIcons(icons, debuffController);
  AddIcons(icons, buffController);
  AddIcons(icons, effectOverTimeController);
  return icons;
}
