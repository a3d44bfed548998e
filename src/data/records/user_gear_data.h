// The player's gears that nobody wears. What a hero or turret wears stands in its own record.
#pragma once
#include "core/ids/gears.h"
#include "core/protected_number.h"
#include "core/saved_id.h"
#include "data/records/base_user_data.h"

class UserGearData : public BaseUserData {
public:
  int GetQuantityAvailableEquip(GearID id) const;
  std::vector<GearID> GetAvailableEquipBySlot(GearSlotType slot) const;
  GearID GetStrongestAvailableGear(GearSlotType slot) const;  // NONE when there is nothing for the slot
  bool IsNotifyForge(GearSlotType slot) const;  // a held gear of the slot could be forged once more; not used yet

  void ReceiveGear(GearID id, int quantity);
  void ConsumeGear(GearID id, int quantity);

  IdMap<ProtectedInt> unequipGears;
  bool isDataNull = false;  // stored for older versions
  FIELDS(unequipGears, isDataNull)
};
