// The screen of a timed event: its countdown, its purse, its red dots and its back key. Its layout has
// cells/event_header; the shop, the currency popup and the check-in button in it learn their event from here.
//   class LEventBingo : public EventScreen { ... void OnCreate() override { EventScreen::OnCreate(); ... } };
#pragma once
#include "core/ids/event_id.h"
#include "core/ui/while_open.h"
#include "data/events/game_event_data.h"
#include "data/records/user_event_data.h"
#include "data/user_data.h"

class EventScreen : public BaseUI {
public:
  GameEvent eventType{};
  const BaseGameEventData& Event() const { return GetEventData(eventType); }
  static EventScreen& Around(const Component& part);
  bool IsOutdated() const { return Begun() != begun; }  // the player has begun another run meanwhile

  void Back() override;
  void CheckNotify() override;  // the dots of all that leads to popupShop

  FIELDS_OF(BaseUI, eventType, txTitle, txTimeLeft, btBack, btGuide, btBuyItem, popupGuide, popupShop)
  void OnCreate() override;
  void OnEnable() override;  // ReloadItems, and CheckNotify at once and then every second
  void OnLateFrame() override;

protected:
  virtual bool IsBusy() const { return false; }            // in the middle of a move: the back key waits
  virtual std::vector<Ref<BaseUI>> BackChain() const = 0;  // its popups, in the order in which the back key closes them
  virtual void ReloadItems();                              // at each showing, and whenever he gains or spends
  virtual bool IsShopWaiting() const;                      // popupShop has something free: ads are left today

  void LeadToShop(const Ref<Button>& button);  // from OnCreate; the purse leads there by itself
  // From OnCreate: what is off while it IsBusy. Only what would spoil the move, or all of them flicker with each tap.
  void WaitForMove(const std::vector<Ref<Button>>& buttons);
  bool IsCovered() const;  // by one of its popups or another screen

  int ItemsHeld() const;         // of what the event is played with
  void OfferMoreItems();         // says that there are too few, and shows popupShop half a second later
  void WhenOnline(Action move);  // later, and only if there is a network and this screen still shows
  Text& PurseLabel() const { return btBuyItem->object.Part("label").Get<Text>(); }

  Ref<Button> btBack, btGuide;
  Ref<Button> btBuyItem;  // the purse; it opens popupShop
  Ref<BaseUI> popupGuide;
  Ref<BaseUI> popupShop;  // cells/popup_event_shop or cells/popup_event_currency

private:
  std::vector<Ref<Button>> waysToShop, offInMove;
  DateTime begun;  // the run that it shows
  DateTime Begun() const { return User().events.Of(eventType).lastPlayedTime; }
  void FollowTime();
  Ref<Text> txTitle, txTimeLeft;
};

void ShowEndsIn(Text& label, const BaseGameEventData& event);  // counts down; empty while the event doesn't run
