// Signature items: every SR hero has one of his own, and emblems enhance it. content/tables/signature_items.json and
// signature_item_levels.json.
#pragma once
#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "core/ids/units.h"
#include "data/static_table.h"

struct SignatureItemData {
  HeroID heroId = HeroID::NONE;
  std::string name;  // English
  std::string icon;  // a sprite
  FIELDS(heroId, name, icon)
};

struct SignatureItemLevelData {
  int level = 0;
  float statBonus = 0;  // on attack, HP and defence in turn-based battles
  int material = 1;     // the grade of the emblems; those of grade 3 are the faction's
  int goldToNextLevel = 0, materialToNextLevel = 0, memoryCardToNextLevel = 0;
  FIELDS(level, statBonus, material, goldToNextLevel, materialToNextLevel, memoryCardToNextLevel)
};

struct StaticSignatureItemData : StaticTable<SignatureItemData, &SignatureItemData::heroId> {
  StaticSignatureItemData() : StaticTable("tables/signature_items", IfMissing::SAY_NOTHING) {}
  const SignatureItemLevelData* GetLevelData(int level) const { return levels.Find(level); }

  StaticTable<SignatureItemLevelData, &SignatureItemLevelData::level> levels{"tables/signature_item_levels"};
};

struct SignatureItemUtils {
  static ItemType GetMaterialTypeToEnhance(int level, FactionType faction);
  static int GetLevelUnlockPerk(int perkIndex) { return perkIndex >= 1 && perkIndex <= 3 ? 10 * perkIndex + 10 : 10; }
};
