// Signature items: every hero has one of his own, and emblems enhance it. content/tables/signature_item_levels.json.
#pragma once
#include "core/ids/items.h"
#include "core/ids/units.h"
#include "data/static_table.h"

struct SignatureItemLevelData {
  int level = 0;
  float statBonus = 0;  // on attack, HP and defence in turn-based battles
  int material = 1;     // the grade of the emblems; those of grade 3 are the faction's
  int goldToNextLevel = 0, materialToNextLevel = 0, memoryCardToNextLevel = 0;
  FIELDS(level, statBonus, material, goldToNextLevel, materialToNextLevel, memoryCardToNextLevel)
};

struct StaticSignatureItemData {
  const SignatureItemLevelData* GetLevelData(int level) const { return levels.Find(level); }

  struct Levels : StaticTable<SignatureItemLevelData, &SignatureItemLevelData::level> {
    Levels() : StaticTable("tables/signature_item_levels") {}
  } levels;
};

struct SignatureItemUtils {
  static ItemType GetMaterialTypeToEnhance(int level, FactionType faction);
  static int GetLevelUnlockPerk(int perkIndex) { return perkIndex >= 1 && perkIndex <= 3 ? 10 * perkIndex + 10 : 10; }
};
