#include "data/growth/signature_item_data.h"

#include "data/game_data.h"

ItemType SignatureItemUtils::GetMaterialTypeToEnhance(int level, FactionType faction) {
  const SignatureItemLevelData* data = GameData::staticData.signatureItems->GetLevelData(level);
  const int material = data ? data->material : 1;
  if (material == 2) return ItemType::SIGNATURE_ITEM_MATERIAL_LV_2;
  if (material == 3 && faction != FactionType::NONE)
    return ItemType(int(ItemType::SIGNATURE_ITEM_MATERIAL_LV_2) + int(faction));
  return ItemType::SIGNATURE_ITEM_MATERIAL_LV_1;
}
