/*
 * Writes the texts of a signature item's perks and picks the emblem that enhances it at a given
 * level.
 */
#include "data/units/signature_item_data.h"

#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "core/named_numbers.h"
#include "data/game_data.h"

RECORDS(SignatureItem, SignatureItemData)

std::string SignatureItemData::GetDescription(int perkIndex) const {
  if (perkIndex == 0) return GetDescriptionUltimateDamage();
  NamedNumbers numbers(1);
  Visit(numbers);
  // Perk 0 has its own text, so perk 3 stands at index 2; at() throws beyond that.
  const std::string& perk = perks.at(std::size_t(perkIndex - 1));
  return numbers.PutInto(Localize(perk));
}

std::string SignatureItemData::GetDescriptionUltimateDamage() const {
  return Localize("Ultimate skill damage +{0}", ToStringRate(kUltimateBonus));
}

ItemType SignatureItemUtils::GetMaterialTypeToEnhance(int level, FactionType faction) {
  const SignatureItemLevelData* data = GameData::staticData.signatureItems->GetLevelData(level);
  const int material = data ? data->material : 1;
  if (material == 2) return ItemType::SIGNATURE_ITEM_MATERIAL_LV_2;
  // The emblems of grade 3 are numbered after that of grade 2 by faction: the faction with number
  // 2 gets LV_2 + 2.
  if (material == 3 && faction != FactionType::NONE)
    return ItemType(int(ItemType::SIGNATURE_ITEM_MATERIAL_LV_2) + int(faction));
  return ItemType::SIGNATURE_ITEM_MATERIAL_LV_1;
}
