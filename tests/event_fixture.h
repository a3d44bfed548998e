// For tests of timed events: the server's time and its schedule are known. It is 15 May 2024.
#pragma once
#include "core/game_config.h"
#include "data/events/game_event_data.h"
#include "data/events/hero_evolution_data.h"
#include "data/events/remote_config.h"
#include "data/records/item_utils.h"
#include "data/records/user_event_data.h"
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
  // All that a run gives for nothing, without battles: every day its check-in and its ads.
  void CollectTheFreeItemsOf(GameEvent event) {
    const BaseGameEventData& data = GetEventData(event);
    int perDay = data.limitDailyAd * data.itemPerAd;
    if (const EventShopItemData* free = data.GetShopItemData(0))
      perDay = free->IsFree() && free->isDaily ? free->limit * free->itemReceive : 0;
    GoTo(data.GetTimeEventEnd() - TimeSpan::OfHours(1));
    ItemUtils::Receive(events.ClaimAllCheckInRewards(event), "");
    ItemUtils::Receive(data.item, perDay * data.durationByDays, "");
  }
  static int Have(ItemType type) { return ItemUtils::GetQuantityHave(type); }

  UserEventData& events = user.events;
};
