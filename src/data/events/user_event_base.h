// What the player did in one run of a timed event. Another start on the server is another run, and all begins anew.
//   class UserEventSlotMachine : public UserEventBase { ...  void Reset() override { Renew(*this); } };
#pragma once
#include "core/ids.h"
#include "core/protected_number.h"
#include "core/static_value.h"

class UserEventBase {
public:
  virtual GameEvent GetEventID() const = 0;
  void CheckTime();  // begins the run that the server has announced
  void RefreshNewDay();
  void MarkChanged();  // whoever changes a member tells it, and the record is saved

  void WatchDailyAd();
  void AccumulateMoneyPaid(float price);
  int GetPurchasedTimes(int index) const { return shopItems.ValueOr(index, 0); }
  void PurchaseShopItem(int index);

  int dailyAd = 0;                                     // watched today for what the event is played with
  DateTime lastPlayedTime = StaticValue::defaultDate;  // the start of the run
  float moneyPaid = 0;                                 // dollars
  OrderedMap<int, int> shopItems;                      // bought, by place in the event's shop
  OrderedMap<int, int> dailyEarned;                    // times today, by EventSource
  FIELDS(dailyAd, lastPlayedTime, moneyPaid, shopItems, dailyEarned)

protected:
  ~UserEventBase() = default;
  virtual void Reset() = 0;  // what the event itself counts
  template <class Event>
  static void Renew(Event& run) {
    Event fresh;
    static_cast<UserEventBase&>(fresh) = run;
    run = std::move(fresh);
  }
};
