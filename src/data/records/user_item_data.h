// Gold, gems, gemstones and everything else that is only counted. ItemUtils knows which record has what.
#pragma once
#include "core/ids.h"
#include "core/protected_number.h"
#include "core/saved_id.h"
#include "data/records/base_user_data.h"

class UserItemData : public BaseUserData {
public:
  std::int64_t GetQuantityHave(ItemType type) const;
  void Receive(ItemType type, int quantity);
  void Consume(ItemType type, int quantity);  // what is not there is not missed: callers ask first
  void SetQuantity(ItemType type, int quantity);
  void RemoveConsumable(ItemType type) { SetQuantity(type, 0); }

  int GetQuantityGemstoneHave(GemstoneID id) const;
  int GetQuantityUnusedGemstone(GemstoneID id) const;  // not set into a hero or turret
  void ReceiveGemstone(GemstoneID id, int quantity);
  void ConsumeGemstone(GemstoneID id, int quantity);

  ProtectedLong gold;
  ProtectedInt gem;
  IdMap<int> consumables;  // by ItemType; none has a count of 0
  IdMap<int> gemstones;    // by GemstoneID, with those that are set into units
  FIELDS(gold, gem, consumables, gemstones)

  void InitData() override;
  void ValidateData() override;

private:
  void Adjust(ItemType type, int change);
  void SetCount(IdMap<int>& counts, SavedId id, std::int64_t count);
};
