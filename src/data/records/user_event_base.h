// What the player did in one run of a timed event. Another start on the server is another run, and all begins anew.
// Each event has a class for it in its own folder, and registers that as an EventRunKind:
//   class UserEventSlotMachine : public UserEventOf<UserEventSlotMachine, GameEvent::LUCKY_MACHINE> { ... };
#pragma once
#include "core/ids.h"
#include "core/protected_number.h"
#include "core/static_value.h"

class UserEventBase {
public:
  virtual ~UserEventBase() = default;
  virtual GameEvent GetEventID() const = 0;
  void CheckTime();  // begins the run that the server has announced
  void RefreshNewDay();
  void MarkChanged();  // whoever changes a member tells it, and the record is saved

  void WatchDailyAd();
  void AccumulateMoneyPaid(float price);
  int GetPurchasedTimes(int index) const { return shopItems.ValueOr(index, 0); }
  void PurchaseShopItem(int index);

  // Items that the event counts itself; of others it has none, and takes none.
  virtual int GetQuantityHave(ItemType type);
  virtual void Add(ItemType type, int quantity);  // less than 0: they are spent

  int dailyAd = 0;                                     // watched today for what the event is played with
  DateTime lastPlayedTime = StaticValue::defaultDate;  // the start of the run
  float moneyPaid = 0;                                 // dollars
  OrderedMap<int, int> shopItems;                      // bought, by place in the event's shop
  OrderedMap<int, int> dailyEarned;                    // times today, by EventSource
  FIELDS(dailyAd, lastPlayedTime, moneyPaid, shopItems, dailyEarned)

protected:
  virtual void Reset() = 0;                            // what the event itself counts
  virtual ProtectedInt* CounterOf(ItemType type) = 0;  // none for what the event doesn't count

private:
  friend class UserEventRuns;
  virtual void Become(UserEventBase& other) = 0;  // another save's run of the same event
};

template <class Run, GameEvent kId>
class UserEventOf : public UserEventBase {
public:
  static constexpr GameEvent kEvent = kId;
  GameEvent GetEventID() const override { return kId; }

protected:
  void Reset() override {
    Run fresh;
    static_cast<UserEventBase&>(fresh) = *this;
    Become(fresh);
  }

private:
  void Become(UserEventBase& other) override { static_cast<Run&>(*this) = std::move(static_cast<Run&>(other)); }
};
