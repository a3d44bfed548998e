// What players read over a unit's head. Shields and stuns show around the unit itself.
#include "battle_turnbased/combat/base_unit_tb.h"

namespace {
struct StatGlyph {
  StatsModifierType type;
  const char* glyph;
  bool isOfBuffs = true, isOfDebuffs = true;
};
constexpr StatGlyph kStatGlyphs[] = {
    {StatsModifierType::ATTACK_TB, "⚔️"},
    {StatsModifierType::ATTACK_PERCENT_TB, "⚔️"},
    {StatsModifierType::DEF_TB, "🛡️"},
    {StatsModifierType::DEF_PERCENT_TB, "🛡️"},
    {StatsModifierType::SPEED_TB, "👟"},
    {StatsModifierType::SPEED_PERCENT_TB, "👟"},
    {StatsModifierType::CRIT_RATE_TB, "🎯"},
    {StatsModifierType::CRIT_DAMAGE_TB, "💥"},
    {StatsModifierType::SKILL_DAMAGE_TB, "✨"},
    {StatsModifierType::ACCURACY_TB, "👁️"},
    {StatsModifierType::PURE_DAMAGE_TB, "🔪"},
    {.type = StatsModifierType::AMPLIFY_DAMAGE_DEALT_TB, .glyph = "💪", .isOfDebuffs = false},
    {.type = StatsModifierType::AMPLIFY_DAMAGE_TAKEN_TB, .glyph = "💔", .isOfBuffs = false},
    {StatsModifierType::BLOCK_TB, "✋"},
    {StatsModifierType::DEF_BREAK_TB, "🏹"},
    {StatsModifierType::CC_RESISTANCE_TB, "🧘"},
    {StatsModifierType::DAMAGE_REDUCTION_TB, "🧱"},
    {StatsModifierType::HEAL_EFFECT_TB, "❤️"},
    {StatsModifierType::HEAL_RECEIVED_TB, "❤️"},
    {.type = StatsModifierType::IGNORE_HEAL_TB, .glyph = "🩹", .isOfBuffs = false},
};

const char* GlyphOf(DamageOverTimeType type) {
  switch (type) {
    case DamageOverTimeType::BURN: return "🔥";
    case DamageOverTimeType::POISON: return "☠️";
    case DamageOverTimeType::BLEED: return "🩸";
  }
  return "";
}

const char* GlyphOf(EffectOverTimeType type) {
  switch (type) {
    case EffectOverTimeType::HEAL_OVER_TIME: return "💗";
    case EffectOverTimeType::DEADPOOL_NINJA_SOUL: return "👤";
    case EffectOverTimeType::RUBEUS_FRENZY: return "😤";
    case EffectOverTimeType::MIST_BLADE: return "🗡️";
    case EffectOverTimeType::SOPHIA_AMPLIFY_DAMAGE: return "🧪";
    case EffectOverTimeType::HEIRANI_PUNISH: return "🌙";
    default: return "";
  }
}

// Stats with the same glyph share one icon, which counts the stacks of the last of them.
void AddStatIcons(std::vector<StatusIcon>& icons, const StatsAdjustmentsTB& changes) {
  for (const auto& held : changes.Held()) {
    const StatusIcon icon{StatusGlyph(held.kind, changes.isBuff), changes.isBuff, int(held.effects.size())};
    if (!*icon.glyph) continue;
    const auto same = std::ranges::find_if(icons, [&](const StatusIcon& shown) {
      return shown.isGood == icon.isGood && std::string_view(shown.glyph) == icon.glyph;
    });
    if (same == icons.end())
      icons.push_back(icon);
    else
      *same = icon;
  }
}
}  // namespace

const char* StatusGlyph(StatsModifierType type, bool isBuff) {
  for (const StatGlyph& stat : kStatGlyphs)
    if (stat.type == type && (isBuff ? stat.isOfBuffs : stat.isOfDebuffs)) return stat.glyph;
  return "";
}

std::vector<StatusIcon> BaseUnitTB::GetStatusIcons() const {
  std::vector<StatusIcon> icons;
  for (const auto& held : damageOverTimeController.Held())
    icons.push_back({GlyphOf(held.kind), false, int(held.effects.size())});
  if (!IsEnableBasicAttack()) icons.push_back({"🚫", false});
  AddStatIcons(icons, debuffController);
  AddStatIcons(icons, buffController);
  for (const auto& held : effectOverTimeController.Held())
    if (const char* glyph = GlyphOf(held.kind); *glyph)
      icons.push_back({glyph, held.kind < EffectOverTimeType::SOPHIA_AMPLIFY_DAMAGE, int(held.effects.size())});
  return icons;
}
