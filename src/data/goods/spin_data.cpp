#include "data/goods/spin_data.h"

#include "engine/base/random.h"

int SpinData::GetRandomRewardIndex() const {
  int all = 0;
  for (const SpinSlot& slot : slots) all += slot.chance;
  int drawn = chance.Whole(1, all), index = 0;
  while ((drawn -= slots[std::size_t(index)].chance) > 0) ++index;
  return index;
}
