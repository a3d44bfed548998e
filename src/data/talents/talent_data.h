// Talents help the whole account: content/tables/talents.json. Their levels stand in UserAbilityData.
#pragma once
#include "core/ids/talents.h"
#include "core/ids/units.h"
#include "core/saved_id.h"
#include "data/static_table.h"
#include "data/stats.h"

// What all talents of a tier have in common.
struct TalentTierData {
  static const TalentTierData& Of(Tier tier);

  int maxLevel;
  int normalLevel;  // the level of `maxValue`; beyond it a talent grows by `growthAfterNormalLevel` as well
  int weight;       // in the random draw
  const char* color;
};

struct TalentData {
  std::string GetName() const;
  std::string GetDescription(int level) const;       // of all levels up to this one
  std::string GetGain(int level, int levels) const;  // what the last ones up to this one have brought
  const TalentTierData& GetTierData() const { return TalentTierData::Of(tier); }
  int GetMaxLevel() const { return GetTierData().maxLevel; }
  float GetValueBonus(int level, bool isTurnBased) const;
  StatsModifiers GetModifiers(int level) const;  // for both kinds of battle

  TalentID id{};
  Tier tier = Tier::R;
  TalentCategory category = TalentCategory::ALLY;
  std::string icon, displayName, formatDescription;  // a sprite; English
  StatsModifierType statsModifierType = StatsModifierType::NONE, statsModifierTypeTB = StatsModifierType::NONE;
  float maxValue = 0, growthAfterNormalLevel = 0;
  float maxValueTB = 0, growthAfterNormalLevelTB = 0;
  FIELDS(id, tier, category, icon, displayName, formatDescription, statsModifierType, maxValue, growthAfterNormalLevel,
         statsModifierTypeTB, maxValueTB, growthAfterNormalLevelTB)
};

struct StaticTalentData : StaticTable<TalentData, &TalentData::id> {
  StaticTalentData() : StaticTable("tables/talents") {}
  std::vector<const TalentData*> GetTalentByTier(Tier tier) const;
  int GetMaxUpgradePoints() const;  // all levels of all talents
};

struct TalentUtils {
  // Talent levels by id, as teams have them.
  static StatsModifiers GetModifierForAlly(const OrderedMap<int, int>& talents);
  static StatsModifiers GetModifierForCastle(const OrderedMap<int, int>& talents);
  static OrderedMap<int, int> ConvertTalentData(const IdMap<int>& saved);

  static float GetIdleRewardBonus();  // of the player's talent, as a fraction
};
