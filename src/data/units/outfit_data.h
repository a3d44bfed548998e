// Outfits: other looks of a hero, each with a small bonus. They stand in the hero's own file. A collection of them
// brings all heroes more: content/tables/outfit_collection.json.
#pragma once
#include "core/ids.h"
#include "core/ids/units.h"
#include "data/stats.h"
#include "engine/base/date_time.h"

struct HeroData;

struct OutfitData {
  bool IsUnlocked() const;
  std::string GetOutfitName(bool withHeroName) const;  // in the player's language, as the next
  std::string GetDescriptionStats() const;             // a line for each kind of battle
  const StatsModifiers& GetModifiers(bool isTurnBased) const { return isTurnBased ? bonusArena : bonusCampaign; }

  int id = 0;  // never 0, which is the hero's own look
  std::string name;
  Tier tier = Tier::R;
  DateTime dateUnlock;
  StatsModifiers bonusCampaign, bonusArena;
  std::string icSkillCampaign;  // a sprite for his skill's button in real-time battles; empty: the skill's own
  FIELDS(id, name, tier, dateUnlock, bonusCampaign, bonusArena, icSkillCampaign)
};

// The skin of a hero's puppet. His own look for outfit 0, and for one that only a newer version has.
std::string SkinOfOutfit(HeroID hero, int outfit);

// The model with which a hero fights: "models/duel/heroes/11-1" where an outfit throws or does something else.
std::string ModelInOutfit(const std::string& usual, int outfit);

// Of the skill that he casts in real-time battles.
std::string SkillIconInOutfit(const HeroData& hero, int outfit);

struct OutfitCollectionBonusData {
  static constexpr const char* kFile = "tables/outfit_collection";

  StatsModifiers GetOwnedModifiers(int owned) const;  // always all five, also those that are still 0

  struct Step {
    int outfits = 0;
    OrderedMap<StatsModifierType, float> bonus;  // on top of the steps before
    FIELDS(outfits, bonus)
  };
  std::vector<Step> steps;
  FIELDS(steps)
};
