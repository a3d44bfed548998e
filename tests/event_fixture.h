// For tests of timed events: the server's time and its schedule are known. It is 15 May 2024.
#pragma once
#include "core/game_config.h"
#include "data/events/game_event_data.h"
#include "data/events/remote_config.h"
#include "data/items/item_utils.h"
#include "player_fixture.h"

class EventTest : public PlayerTest {
protected:
  EventTest() {
    GoTo(DateTime(2024, 5, 15));
    RemoteConfig::isFetchedData = true;
  }
  ~EventTest() override {
    RemoteConfig::isFetchedData = false;
    EventHeroEvolutionData::remoteData.clear();
  }

  void Announce(GameEvent event, DateTime start) {
    GameConfig::Instance()->SetTimeEventStart(event, start);
    events.CheckDataTime();
  }
  // All that a run with a shop gives for nothing: every day its check-in and its ads.
  void CollectTheFreeItemsOf(GameEvent event) {
    const BaseGameEventData& data = GetEventData(event);
    const EventShopItemData& free = data.shopItems.at(0);
    GoTo(data.GetTimeEventEnd() - TimeSpan::OfHours(1));
    ItemUtils::Receive(events.ClaimAllCheckInRewards(event), "");
    for (int day = 0; free.IsFree() && free.isDaily && day < data.durationByDays; ++day)
      ItemUtils::Receive(data.GetEventItemType(), free.limit * free.itemReceive, "");
  }
  static int Have(ItemType type) { return ItemUtils::GetQuantityHave(type); }

  UserEventData& events = user.events;
};
