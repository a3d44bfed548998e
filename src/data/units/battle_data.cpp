/*
 * Gathers all that strengthens a hero or turret into one list of modifiers and hands it to
 * StatsUtils for the final stats. The setters fill the equipment from saved records;
 * GetEquipmentModifiers, shared by both kinds of unit, then reads it afresh at each call. Nothing
 * is cached, so a changed field counts from the next GetStats on.
 */
#include "data/units/battle_data.h"

#include "data/goods/gear_data.h"
#include "data/goods/gemstone_data.h"
#include "data/units/artifact_data.h"
#include "data/units/signature_item_data.h"
#include "data/units/static_unit_data.h"

namespace {
StatsModifiers SignatureModifiers(int level) {
  // Level 0 stands for no signature item. One statBonus serves HP, attack and defense alike.
  const SignatureItemLevelData* data = level > 0 ? GameData::staticData.signatureItems->GetLevelData(level) : nullptr;
  if (!data) return {};
  return {{StatsModifierType::MAX_HP_PERCENT_TB, data->statBonus},
          {StatsModifierType::ATTACK_PERCENT_TB, data->statBonus},
          {StatsModifierType::DEF_PERCENT_TB, data->statBonus}};
}
}  // namespace

void BattleUnitData::SetGemstones(const IdMap<int>& saved) {
  // Clearing first makes a second call replace the old gemstones instead of mixing with them.
  gemstones.clear();
  for (const auto& [slot, gemstone] : saved) gemstones[slot] = gemstone;
}

void BattleUnitData::SetGears(const std::vector<SavedId>& saved) {
  gears.clear();
  for (const SavedId gear : saved)
    if (gear > 0) gears.push_back(GearID(gear));
}

StatsModifiers BattleUnitData::GetEquipmentModifiers(bool isTurnBased) const {
  StatsModifiers modifiers;
  for (const auto& [slot, id] : gemstones)
    if (const GemstoneData* gemstone = GameData::staticData.gemstones->GetData(GemstoneID(id)))
      modifiers += gemstone->GetModifiers(isTurnBased);
  for (const GearID id : gears)
    if (const GearData* gear = GameData::staticData.gears->Find(id)) modifiers += gear->GetModifiers(isTurnBased);
  // The set bonus depends on the gears together, so it is worked out once from the whole list
  // rather than inside the loop.
  return modifiers + GearUtils::GetModifierSetBonus(gears, isTurnBased);
}

// ---- heroes
StatsModifiers BattleHeroData::GetModifiers(bool isTurnBased) const {
  const HeroData* hero = GameData::staticData.units->GetHeroData(id);
  StatsModifiers modifiers;
  // Without a known hero, skills, outfit and artifact add nothing, but equipment, signature item
  // and bonuses still count. Passive skills depend on the level only in the campaign; in
  // turn-based battles quality alone decides.
  if (hero)
    modifiers = isTurnBased ? SkillUtils::GetPassiveModifiersTB(hero->turnBasedSkills, quality)
                            : SkillUtils::GetPassiveModifiers(hero->skills, level, quality);
  modifiers += GetEquipmentModifiers(isTurnBased);
  if (const OutfitData* outfit = hero ? hero->GetOutfitData(outfitId) : nullptr)
    modifiers += outfit->GetModifiers(isTurnBased);
  // The hero is needed too, because the artifact's faction bonus is checked against his faction.
  if (const ArtifactData* worn = artifact && hero ? GameData::staticData.artifacts->GetData(artifact->id) : nullptr)
    modifiers += worn->GetModifiers(artifact->level, hero->factionType, isTurnBased);
  // This and the two bonuses below are added whatever isTurnBased says; their types mark them as
  // turn-based.
  modifiers += SignatureModifiers(signatureItemLevel);
  if (bonusAttackTB > 0) modifiers.push_back({StatsModifierType::ATTACK_PERCENT_TB, bonusAttackTB});
  if (bonusHpTB > 0) modifiers.push_back({StatsModifierType::MAX_HP_PERCENT_TB, bonusHpTB});
  return modifiers;
}

Stats BattleHeroData::GetStats(const StatsModifiers& otherModifiers, bool isTurnBased) const {
  // The mode only chooses the modifiers; the calculation itself isn't told of it.
  return StatsUtils::CalculateHeroStats(id, quality, level, GetModifiers(isTurnBased) + otherModifiers);
}

bool BattleHeroData::IsUnlockedSignaturePerk(int perkIndex) const {
  return signatureItemLevel >= SignatureItemUtils::GetLevelUnlockPerk(perkIndex);
}

// ---- turrets
StatsModifiers BattleTurretData::GetModifiers() const {
  const TurretData* turret = GameData::staticData.units->turrets.Find(id);
  // An unknown turret gets an empty skill list and keeps the modifiers of its equipment. Turrets
  // always take the campaign side, hence the false.
  return SkillUtils::GetPassiveModifiers(turret ? turret->skills : std::vector<SkillLevels>(), level, quality) +
         GetEquipmentModifiers(false);
}

Stats BattleTurretData::GetStats(const StatsModifiers& otherModifiers) const {
  return StatsUtils::CalculateTurretStats(id, quality, level, GetModifiers() + otherModifiers);
}
