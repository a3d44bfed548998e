/*
 * Turns talent levels into battle modifiers and into text for the player. Modifiers, descriptions
 * and gains all rest on GetValueBonus, so what the player reads follows the same formula as what
 * he gets. TalentUtils starts from levels by talent id, looks each talent up in the static table
 * and gathers the modifiers of one category.
 */
#include "data/talents/talent_data.h"

#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "core/static_value.h"
#include "data/game_data.h"
#include "data/unlock_stages.h"

// The rows have static storage, so the reference stays valid. A tier that is neither R nor SR gets
// the SSR row.
const TalentTierData& TalentTierData::Of(Tier tier) {
  static constexpr TalentTierData kR{StaticValue::MAX_LEVEL_TALENT_TIER_R, 100, 15, "tarn"};
  static constexpr TalentTierData kSR{StaticValue::MAX_LEVEL_TALENT_TIER_SR, 50, 10, "gold"};
  static constexpr TalentTierData kSSR{StaticValue::MAX_LEVEL_TALENT_TIER_SSR, 20, 5, "ember"};
  return tier == Tier::R ? kR : tier == Tier::SR ? kSR : kSSR;
}

// ---- one talent
std::string TalentData::GetName() const { return Localize(displayName); }

float TalentData::GetValueBonus(int level, bool isTurnBased) const {
  level = std::clamp(level, 0, GetMaxLevel());  // other players' come from the server
  const int normalLevel = GetTierData().normalLevel;
  // The extra growth comes on top of the even steps, not in their place. An SR talent with
  // maxValue 0.5 and growth 0.02 has at level 60, if its limit allows that, 0.01 * 60 + 0.02 * 10
  // = 0.8.
  const float perLevel = (isTurnBased ? maxValueTB : maxValue) / float(normalLevel);
  const float growth = isTurnBased ? growthAfterNormalLevelTB : growthAfterNormalLevel;
  return perLevel * float(level) + growth * float(std::max(0, level - normalLevel));
}

// Both kinds go into one list, told apart by their types.
StatsModifiers TalentData::GetModifiers(int level) const {
  StatsModifiers modifiers;
  if (statsModifierType != StatsModifierType::NONE)
    modifiers.push_back({statsModifierType, GetValueBonus(level, false)});
  if (statsModifierTypeTB != StatsModifierType::NONE)
    modifiers.push_back({statsModifierTypeTB, GetValueBonus(level, true)});
  return modifiers;
}

std::string TalentData::GetDescription(int level) const {
  const auto shown = [&](bool isTurnBased) {
    return ToStringRate(GetValueBonus(level, isTurnBased), ColorText::GREEN);
  };
  const bool isArenaOpen = HasReached(UnlockStages::STAGE_UNLOCK_MODE_ARENA);
  // Until the arena opens, or when the talent has no arena stat, the text gives the campaign value
  // alone.
  if (!isArenaOpen || statsModifierTypeTB == StatsModifierType::NONE) return Localize(formatDescription, shown(false));
  const auto bonus = [&](StatsModifierType stat, bool isTurnBased) {
    return Format("{0} +{1}", StatsUtils::GetStatName(stat), shown(isTurnBased));
  };
  return Localize("Campaign: {0}", bonus(statsModifierType, false)) + "\n" +
         Localize("Arena: {0}", bonus(statsModifierTypeTB, true));
}

std::string TalentData::GetGain(int level, int levels) const {
  // The difference of two totals is right on both sides of normalLevel: an R talent going from 98
  // to 103 gains five even steps and three of extra growth. A start below 0 counts as 0.
  const float gain = GetValueBonus(level, false) - GetValueBonus(level - levels, false);
  return Localize(formatDescription, ToStringRate(gain, ColorText::GREEN));
}

// ---- all talents
std::vector<const TalentData*> StaticTalentData::GetTalentByTier(Tier tier) const {
  std::vector<const TalentData*> talents;
  for (const TalentData& talent : *this)
    if (talent.tier == tier) talents.push_back(&talent);
  return talents;
}

int StaticTalentData::GetMaxUpgradePoints() const {
  int levels = 0;
  for (const TalentData& talent : *this) levels += talent.GetMaxLevel();
  return levels;
}

namespace {
StatsModifiers ModifiersOf(TalentCategory category, const OrderedMap<int, int>& levels) {
  StatsModifiers modifiers;
  // Ids that the table lacks are skipped and add nothing.
  for (const auto& [id, level] : levels)
    if (const TalentData* talent = GameData::staticData.talents->Find(TalentID(id));
        talent && talent->category == category)
      modifiers += talent->GetModifiers(level);
  return modifiers;
}
}  // namespace

StatsModifiers TalentUtils::GetModifierForAlly(const OrderedMap<int, int>& talents) {
  return ModifiersOf(TalentCategory::ALLY, talents);
}
StatsModifiers TalentUtils::GetModifierForCastle(const OrderedMap<int, int>& talents) {
  return ModifiersOf(TalentCategory::CASTLE, talents);
}

OrderedMap<int, int> TalentUtils::ConvertTalentData(const IdMap<int>& saved) {
  OrderedMap<int, int> levels;
  for (const auto& [id, level] : saved) levels[id] = level;
  return levels;
}
