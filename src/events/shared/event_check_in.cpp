// An event's check-in pass, and the button on the event's screen that opens it.
#include "core/ids/event_id.h"
#include "core/ids/game_event.h"
#include "core/ui/ui_manager.h"
#include "data/records/user_event_data.h"
#include "data/user_data.h"
#include "events/shared/event_goods.h"
#include "events/shared/event_screen.h"
#include "purchases/store_button.h"
#include "startup/net/server_copy.h"
#include "views/pass_row.h"

namespace {
// Shows a row for each check-in day of one event and pays what is claimed there. The record's
// claim methods return what is due, and Give then pays it, saves and redraws the rows.
class LEventCheckIn : public BaseUI {
public:
  static inline GameEvent eventType = GameEvent::POOL_PARTY;  // whoever opens it says whose

  FIELDS_OF(BaseUI, txTitle, txTimeLeft, groupElements, btBuyPass, txVipPoints, objPurchasedPass, btClaimAll)

  void OnCreate() override {
    txTitle->text = Event().GetName();
    ShowEndsIn(*txTimeLeft, Event());
    txVipPoints->text = Format("+{0:n0}", Event().Pass().VipPoints());
    btBuyPass->Sell(Event().Pass().id);
    // The same pass product serves several events, so the order carries its event along and the
    // pass can be matched when the payment arrives.
    btBuyPass->purpose = [] { return ToText(EventPassOrder{eventType}); };
    btBuyPass->bought.Connect(*this, [this] { ReloadElements(); });
    btClaimAll->clicked.Connect(*this, [this] { Give(User().events.ClaimAllCheckInRewards(eventType)); });
  }
  void OnEnable() override {
    Start(EverySecond([this] { ReloadElements(); }));  // another day may begin
    // ShowToday needs the rows that ReloadElements builds; with none it would stay at the first
    // day.
    AtEndOfFrame([this] { ShowToday(); });
  }

private:
  Ref<Text> txTitle, txTimeLeft, txVipPoints;
  Ref<Cells> groupElements;
  Ref<StoreButton> btBuyPass;
  Ref<Object> objPurchasedPass;
  Ref<Button> btClaimAll;

  static const BaseGameEventData& Event() { return GetEventData(eventType); }

  void ShowToday() {
    // Goes on while the next day is reached, so with days 0 to 2 reached it stops at 2. The limit
    // on the count keeps it on the last row after the final day.
    int today = 0;
    while (today + 1 < groupElements->Count() && User().events.IsPassedDayCheckIn(eventType, today + 1)) ++today;
    ScrollToStep(*groupElements, today);
  }

  void ReloadElements() {
    const UserEventData& events = User().events;
    const bool isBought = events.IsPurchasedBattlePass(eventType);
    btBuyPass->object.Parent()->SetShown(!isBought);
    objPurchasedPass->SetShown(isBought);
    btClaimAll->object.SetShown(events.IsNotifyDailyRewards(eventType));
    groupElements->Show<PassRow>(Event().checkinPrizes, [&](PassRow& row, const EventCheckInData& day, int index) {
      // Days are counted from 0 in the record and from 1 on the screen. The closures copy the
      // index because they run on a later tap, and buying from a row sends the buy button's own
      // click, so the order keeps its purpose.
      row.Show({.number = index + 1,
                .free = day.GetFreeRewards(),
                .paid = day.GetPaidRewards(),
                .isReached = events.IsPassedDayCheckIn(eventType, index),
                .isBought = isBought,
                .isFreeClaimed = events.IsClaimedFreeBattlePass(eventType, index),
                .isPaidClaimed = events.IsClaimedPaidBattlePass(eventType, index),
                .whyNotReached = "This day hasn't come yet.",
                .claim = [this, index] { Give(User().events.ClaimCheckInRewards(eventType, index)); },
                .buyPass = [this] { btBuyPass->object.Get<Button>().clicked(); }});
    });
  }

  void Give(const std::vector<RewardData>& due) {
    // This also saves, so the claims made just before the call are stored together with their
    // rewards.
    GiveEventRewards(due, "check_in_event");
    SaveForOtherPhones();
    ReloadElements();
  }
};
COMPONENT(LEventCheckIn)

class ButtonEventDailyRewards : public Component {
public:
  FIELDS(objNotify)

  void OnCreate() override {
    object.Get<Button>().clicked.Connect(*this, [this] { OnClick(); });
  }
  void OnEnable() override {
    Start(EverySecond([this] { objNotify->SetShown(User().events.IsNotifyDailyRewards(EventType())); }));
  }

private:
  Ref<Object> objNotify;

  GameEvent EventType() const { return EventScreen::Around(*this).eventType; }
  void OnClick() {
    // Has to be set before OpenUI, because the pass reads it as soon as it is created.
    LEventCheckIn::eventType = EventType();
    if (EventType() == GameEvent::POOL_PARTY)
      return OpenUI(UIKey::EVENT_CHECK_IN_POOL_PARTY, {.increaseSortingOrder = 140});
    OpenUI(UIKey::EVENT_CHECK_IN);
  }
};
COMPONENT(ButtonEventDailyRewards)
}  // namespace
