#include "data/modes/dungeon_data.h"

float DungeonData::GetBlessingValue(StatsModifierType statType, int countBlessing) const {
  const float* value = blessingValues.Find(statType);
  return value ? *value * float(countBlessing) : 0;
}
