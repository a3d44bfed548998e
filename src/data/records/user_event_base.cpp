/*
 * Keeps what the runs of timed events have in common: purchases, money paid, ads watched and daily
 * counts. CheckTime begins a new run once the announced start differs from the stored one, and the
 * event's own class supplies Reset and CounterOf. RefreshNewDay and Add don't mark the record as
 * changed; UserEventData does so when it calls them.
 */
#include "data/records/user_event_base.h"

#include "core/game_config.h"
#include "data/events/game_event_data.h"
#include "data/records/user_event_data.h"
#include "data/records/user_purchase_data.h"
#include "data/user_data.h"

void UserEventBase::CheckTime() {
  const DateTime start = GameConfig::Instance()->GetTimeEventStart(GetEventID());
  if (lastPlayedTime == start) return;
  DebugCustom::Log("ResetEvent=" + NameOf(GetEventID()));
  // Comes before the reset, which forgets the bought pass and its claimed days. lastPlayedTime
  // still holds the old run's start here.
  User().purchases.OweOfPass(User().events.ClaimPaidSide(GetEventID(), lastPlayedTime));
  User().events.ended.Change(Format("event{0}", int(GetEventID())), lastPlayedTime, start, [this] {
    Reset();
    moneyPaid = 0;
    User().events.ResetBattlePass(GetEventID());
  });
  lastPlayedTime = start;
}

void UserEventBase::RefreshNewDay() {
  dailyAd = 0;
  dailyEarned.clear();
  const BaseGameEventData* event = GameData::staticData.events->GetData(GetEventID());
  if (!event) return;
  DebugCustom::Log("RefreshNewDay=" + NameOf(GetEventID()));
  // Only daily items lose their count; the others keep theirs.
  for (std::size_t i = 0; i < event->shopItems.size(); ++i)
    if (event->shopItems[i].isDaily) shopItems.Remove(int(i));
}

void UserEventBase::MarkChanged() { User().events.isDataChanged = true; }

void UserEventBase::WatchDailyAd() {
  ++dailyAd;
  MarkChanged();
}

void UserEventBase::AccumulateMoneyPaid(float price) {
  if (price <= 0) return;
  moneyPaid += price;
  MarkChanged();
}

void UserEventBase::PurchaseShopItem(int index) {
  ++shopItems[index];
  MarkChanged();
}

int UserEventBase::GetQuantityHave(ItemType type) {
  const ProtectedInt* counter = CounterOf(type);
  return counter ? int(*counter) : 0;
}

void UserEventBase::Add(ItemType type, int quantity) {
  if (ProtectedInt* counter = CounterOf(type)) *counter += quantity;
}
