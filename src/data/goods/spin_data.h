// What the lucky wheels bring, and how often.
#pragma once
#include "core/ids/items.h"
#include "data/reward.h"
#include "data/static_table.h"

struct SpinSlot {
  int chance = 1;  // against those of the others
  RewardData reward;
  FIELDS(chance, reward)
};

struct SpinData {
  ItemType ticket = ItemType::TICKET_SPIN;  // turns it
  std::vector<SpinSlot> slots;              // clockwise, from the top on
  FIELDS(ticket, slots)

  int GetRandomRewardIndex() const;
};

struct StaticSpinData : StaticTable<SpinData, &SpinData::ticket> {
  StaticSpinData() : StaticTable("tables/lucky_wheels") {}
};
