#include "data/records/user_gear_data.h"

#include <algorithm>

#include "core/static_value.h"
#include "data/game_data.h"
#include "data/goods/gear_data.h"

int UserGearData::GetQuantityAvailableEquip(GearID id) const { return unequipGears.ValueOr(id, 0); }

std::vector<GearID> UserGearData::GetAvailableEquipBySlot(GearSlotType slot) const {
  std::vector<GearID> available;
  for (const auto& [id, count] : unequipGears) {
    const GearData* gear = GameData::staticData.gears->Find(GearID(id));  // a newer version may know more gears
    if (gear && gear->SlotType() == slot && count > 0) available.push_back(gear->id);
  }
  return available;
}

GearID UserGearData::GetStrongestAvailableGear(GearSlotType slot) const {
  const std::vector<GearID> available = GetAvailableEquipBySlot(slot);
  return available.empty() ? GearID::NONE : std::ranges::max(available);
}

bool UserGearData::IsNotifyForge(GearSlotType slot) const {
  return std::ranges::any_of(GetAvailableEquipBySlot(slot), [this](GearID id) {
    const GearID material = GameData::staticData.gears->Find(id)->MaterialGearID();
    return material != GearID::NONE && GetQuantityAvailableEquip(material) >= StaticValue::QUANTITY_MATERIAL_GEAR_FORGE;
  });
}

void UserGearData::ReceiveGear(GearID id, int quantity) {
  if (id == GearID::NONE || quantity <= 0) return;
  unequipGears[id] += quantity;
  isDataChanged = true;
}

void UserGearData::ConsumeGear(GearID id, int quantity) {
  ProtectedInt* count = unequipGears.Find(id);
  if (!count || quantity <= 0) return;
  *count -= quantity;
  if (*count <= 0) unequipGears.Remove(id);
  isDataChanged = true;
}
