// What is fixed for one hero: content/tables/heroes/. An owned hero is a UserHero.
#pragma once
#include "core/ids.h"
#include "core/ids/units.h"
#include "data/units/outfit_data.h"
#include "data/units/unit_data.h"

struct AttributeData;
struct FactionData;

struct HeroData : BaseUnitData {
  Stats CalculateBaseStats(Quality quality, int level) const;  // before any modifier, for both kinds of battle

  const AttributeData& GetAttributeData() const;
  const FactionData& GetFactionData() const;
  const OutfitData* GetOutfitData(int outfit) const;  // none for 0, the hero's own look
  int GetAvailableOutfits() const;                    // not used yet
  std::string Avatar() const;                         // the puppet, whose bust stands on cards and in lists
  std::string SfxVoice() const;                       // the sound of his line

  HeroID id{};
  std::string heroName;
  Tier tier = Tier::R;
  AttributeType attributeType = AttributeType::NONE;
  FactionType factionType = FactionType::NONE;
  Gender gender = Gender::NONE;
  bool isLocked = false;                     // not in the game yet
  bool isHideSummon = false;                 // no chest and no summon ever gives this hero
  bool isUniqueInTeam = false;               // random teams have at most one
  std::vector<SkillLevels> turnBasedSkills;  // the ultimate, then up to three passive ones; skill_data_tb.h
  float hpMultiplyTB = 1, attackMultiplyTB = 1, defMultiplyTB = 1, speedMultiplyTB = 1;
  std::vector<OutfitData> outfits;
  int priceGems = 0;  // ways to get the hero from its info screen; 0: not this way
  int countViewAdsToGet = 0;
  bool isBuyBundle = false;

  FIELDS(id, heroName, tier, attributeType, factionType, gender, isLocked, isHideSummon, isUniqueInTeam, baseStats,
         skills, turnBasedSkills, hpMultiplyTB, attackMultiplyTB, defMultiplyTB, speedMultiplyTB, outfits, priceGems,
         countViewAdsToGet, isBuyBundle)
};
