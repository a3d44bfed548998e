/*
 * Runs what the screens of timed events have in common. OnCreate wires the header's buttons once;
 * each OnEnable shows the amount held, notes which run is on display and starts a check that
 * repeats every second. That check refreshes the red dots or, once the player has begun another
 * run, has the screen renewed. A subclass steers this through IsBusy, which holds back the back
 * key, the renewal and the buttons given to WaitForMove.
 */
#include "events/shared/event_screen.h"

#include <algorithm>

#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/localize_manager.h"
#include "core/master_info.h"
#include "core/ping_manager.h"
#include "core/shown_numbers.h"
#include "core/ui/ui_manager.h"
#include "core/widgets/countdown.h"
#include "data/game_data.h"
#include "data/items/item_data.h"
#include "data/records/item_utils.h"
#include "events/shared/event_goods.h"
#include "views/back_chain.h"

// Throws instead of returning null, so a caller may use the result at once. A part can ask only
// when it already hangs below its screen.
EventScreen& EventScreen::Around(const Component& part) {
  if (EventScreen* screen = part.object.FindAbove<EventScreen>()) return *screen;
  throw std::runtime_error(part.object.name + " is no part of an event's screen");
}

void EventScreen::OnCreate() {
  txTitle->text = Event().GetName();
  ShowEndsIn(*txTimeLeft, Event());
  btBuyItem->object.Part("icon").Get<Image>().sprite = GameData::staticData.items->GetData(Event().item)->Icon();
  btBack->clicked.Connect(*this, [this] { Back(); });
  btGuide->clicked.Connect(*this, [this] { popupGuide->object.Show(); });
  LeadToShop(btBuyItem);
}

void EventScreen::OnEnable() {
  Listen({EventID::EventItemChanged, EventID::AdjustGold, EventID::AdjustGem}, *this, [this] {
    ReloadItems();
    CheckNotify();
  });
  ReloadItems();
  // Has to be set before FollowTime first runs, or IsOutdated would compare with an older showing
  // and renew the screen for nothing.
  begun = Begun();
  Start(EverySecond([this] { FollowTime(); }));
}

// After all that may begin or end a move: a finger meets what the last picture has shown. The input shield alone would
// end in the middle of a second move, because it still goes off with the first one's time.
void EventScreen::OnLateFrame() {
  for (const Ref<Button>& button : offInMove) button->SetInteractable(!IsBusy());
}

void EventScreen::WaitForMove(const std::vector<Ref<Button>>& buttons) {
  offInMove.insert(offInMove.end(), buttons.begin(), buttons.end());
}

bool EventScreen::IsCovered() const {
  return !UIManager::Instance()->IsOnTop(*this) ||
         std::ranges::any_of(BackChain(), [](const Ref<BaseUI>& popup) { return popup->object.Shown(); });
}

// Nothing of the old run may be played on in the new one.
void EventScreen::FollowTime() {
  // An outdated screen stays as it is during a move; the first tick after the move renews it.
  if (!IsOutdated() || IsBusy() || IsClosing()) return CheckNotify();
  UIManager::Instance()->Renew(*this);
}

void EventScreen::Back() {
  // One press does one thing: the screen closes only if CloseFirstShown found no popup to close.
  if (!IsBusy() && !CloseFirstShown(BackChain())) Close();
}

int EventScreen::ItemsHeld() const { return ItemUtils::GetQuantityHave(Event().item); }

void EventScreen::ReloadItems() { PurseLabel().text = Format("{0:n0}", ItemsHeld()); }

void EventScreen::LeadToShop(const Ref<Button>& button) {
  button->clicked.Connect(*this, [this] { popupShop->object.Show(); });
  // CheckNotify goes through this list, so the button needs a part named objNotify.
  waysToShop.push_back(button);
}

bool EventScreen::IsShopWaiting() const { return AdsLeft(Event()) > 0; }

void EventScreen::CheckNotify() {
  for (const Ref<Button>& button : waysToShop) button->object.Part("objNotify").SetShown(IsShopWaiting());
}

void EventScreen::WhenOnline(Action move) { PingManager::Instance()->CheckPing(WhileOpen(*this, std::move(move))); }

void EventScreen::OfferMoreItems() {
  constexpr float kTimeToRead = .5f;
  UIManager::Instance()->ShowToastMessageError(MessageErrorType::INSUFFICIENT_RESOURCES);
  // The shield lasts exactly as long as the wait, so no tap gets in between the toast and the
  // shop.
  UIManager::Instance()->ActiveShield(true, kTimeToRead);
  After(kTimeToRead, [this] { popupShop->object.Show(); });
}

void ShowEndsIn(Text& label, const BaseGameEventData& event) {
  // The label keeps a reference to the event, which therefore has to outlive the countdown.
  Countdown::Show(label, [&event] {
    const TimeSpan left = event.GetTimeEventEnd() - MasterInfo::GetCurrentDateTime();
    return event.IsRunning() ? Localize("Ends in: {0}", GetFormattedTimerShort(left)) : "";
  });
}
