// Signature items: every SR hero has one of his own, and emblems enhance it. content/tables/signature_items/ and
// signature_item_levels.json. The class that names the numbers of an item's perks stands beside its hero's turn-based
// kit.
#pragma once
#include "core/ids.h"
#include "core/ids/units.h"
#include "data/static_table.h"

struct SignatureItemData : Record {
  static constexpr int kPerks = 4;
  static constexpr float kUltimateBonus = .1f;  // the first perk of nearly all

  HeroID heroId{};
  std::string name;                  // English
  std::string icon;                  // a sprite
  std::array<std::string, 3> perks;  // the texts of the perks 1 to 3 in English, with {member} or {member%}

  std::string GetDescription(int perkIndex) const;  // 0 to 3, in the player's language
  virtual std::string GetDescriptionUltimateDamage() const;

  FIELDS(heroId, name, icon, perks)
};

struct SignatureItemLevelData {
  int level = 0;
  float statBonus = 0;  // on attack, HP and defence in turn-based battles
  int material = 1;     // the grade of the emblems; those of grade 3 are the faction's
  int goldToNextLevel = 0, materialToNextLevel = 0, memoryCardToNextLevel = 0;
  FIELDS(level, statBonus, material, goldToNextLevel, materialToNextLevel, memoryCardToNextLevel)
};

struct StaticSignatureItemData : StaticTable<SignatureItemData, &SignatureItemData::heroId> {
  StaticSignatureItemData() : StaticTable("tables/signature_items", {.says = ""}) {}
  const SignatureItemLevelData* GetLevelData(int level) const { return levels.Find(level); }

  StaticTable<SignatureItemLevelData, &SignatureItemLevelData::level> levels{"tables/signature_item_levels"};
};

struct SignatureItemUtils {
  static ItemType GetMaterialTypeToEnhance(int level, FactionType faction);
  static int GetLevelUnlockPerk(int perkIndex) { return perkIndex >= 1 && perkIndex <= 3 ? 10 * perkIndex + 10 : 10; }
};
