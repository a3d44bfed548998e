#include "data/events/game_event_data.h"

const EventShopItemData* BaseGameEventData::GetShopItemData(int index) const {
  return index >= 0 && index < int(shopItems.size()) ? &shopItems[std::size_t(index)] : nullptr;
}
