// What players read over a unit's head. Shields and stuns show around the unit itself.
#include "battle_turnbased/combat/base_unit_tb.h"

namespace {
struct StatGlyph {
  StatsModifierType type;
  const char* glyph;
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
    {StatsModifierType::AMPLIFY_DAMAGE_DEALT_TB, "💪"},
    {StatsModifierType::AMPLIFY_DAMAGE_TAKEN_TB, "💔"},
    {StatsModifierType::BLOCK_TB, "✋"},
    {StatsModifierType::DEF_BREAK_TB, "🏹"},
    {StatsModifierType::CC_RESISTANCE_TB, "🧘"},
    {StatsModifierType::DAMAGE_REDUCTION_TB, "🧱"},
    {StatsModifierType::HEAL_EFFECT_TB, "❤️"},
    {StatsModifierType::HEAL_RECEIVED_TB, "❤️"},
    {StatsModifierType::IGNORE_HEAL_TB, "🩹"},
};

const char* GlyphOf(StatsModifierType type) {
  for (const StatGlyph& stat : kStatGlyphs)
    if (stat.type == type) return stat.glyph;
  return "";
}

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

template <class Effects>
void Add(std::vector<StatusIcon>& icons, const Effects& effects, bool isGood) {
  for (const auto& held : effects.Held())
    if (const char* glyph = GlyphOf(held.kind); *glyph) icons.push_back({glyph, isGood, int(held.effects.size())});
}
}  // namespace

std::vector<StatusIcon> BaseUnitTB::GetStatusIcons() const {
  std::vector<StatusIcon> icons;
  Add(icons, damageOverTimeController, false);
  if (!IsEnableBasicAttack()) icons.push_back({"🚫", false});
  Add(icons, debuffController, false);
  Add(icons, buffController, true);
  for (const auto& held : effectOverTimeController.Held())
    if (const char* glyph = GlyphOf(held.kind); *glyph)
      icons.push_back({glyph, held.kind < EffectOverTimeType::SOPHIA_AMPLIFY_DAMAGE, int(held.effects.size())});
  return icons;
}
