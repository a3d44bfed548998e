// What is fixed for one timed event: content/tables/events/. When it begins is the server's to say.
#pragma once
#include "core/ids/game_event.h"
#include "data/static_table.h"

struct EventShopItemData {
  bool isLocked = false;  // not on sale
  GameEvent eventType = GameEvent::NONE;
  int itemReceive = 0;   // of what the event is played with
  int limit = 0;         // 0: any number
  bool isDaily = false;  // the limit is a day's, else the event's
  int priceGems = 0;     // without a price an ad pays
  float priceUsd = 0;
  float bonus = 0;  // shown as a share on top
  FIELDS(isLocked, eventType, itemReceive, limit, isDaily, priceGems, priceUsd, bonus)
};

struct BaseGameEventData {
  GameEvent id = GameEvent::NONE;
  std::string name;
  int durationByDays = 10;
  int limitDailyAd = 5, itemPerAd = 0;
  std::vector<EventShopItemData> shopItems;  // saves know them by their place: add new ones at the end
  FIELDS(id, name, durationByDays, limitDailyAd, itemPerAd, shopItems)

  const EventShopItemData* GetShopItemData(int index) const;
};

struct StaticEventData : StaticTable<BaseGameEventData, &BaseGameEventData::id> {
  StaticEventData() : StaticTable("tables/events") {}
};
