/*
 * Pays event rewards and tells the store how to deliver what events sell. Claims, shop items, ads
 * and packs end in GiveEventRewards, which gives the items, tells the listeners and saves, so
 * callers change their counters first. Stock and ads left are worked out from the table's limits
 * and the player's counts. The registration at the end ties products to the same functions, with
 * terms that say when an order has nothing more to give or must wait.
 */
#include "events/shared/event_goods.h"

#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/items.h"
#include "core/master_info.h"
#include "core/scenes.h"
#include "data/campaign/campaign_utils.h"
#include "data/events/remote_config.h"
#include "data/profile/vip_data.h"
#include "data/records/item_utils.h"
#include "data/records/user_event_base.h"
#include "data/records/user_event_data.h"
#include "data/user_data.h"
#include "purchases/catalogue.h"

void GiveEventRewards(const std::vector<RewardData>& rewards, const std::string& trackingPosition,
                      ReceiveOptions options) {
  // Can merely turn the popup off; a caller that asked for none doesn't get one.
  options.showPopup &= !IsInBattle();  // an ad may end late
  ItemUtils::Receive(rewards, trackingPosition, options);
  PostEvent(EventID::EventItemChanged);
  User().events.isDataChanged = true;  // what was claimed
  User().Save(true);
}

std::string StockText(int left, int limit) {
  constexpr int kEndless = 999;  // nobody wins so many in a run
  // A limit of 998 still shows as 998/998, while 999 shows the endless sign.
  return limit < kEndless ? Format("{0}/{1}", left, limit) : "∞";
}

bool IsPrizeHidden(const RewardData& prize) {
  return prize.IsTypeSignatureItem() && !HasReached(CampaignUtils::STAGE_UNLOCK_SIGNATURE_ITEMS);
}

namespace {
bool IsOver(const BaseGameEventData& event) {
  // The end itself already counts as over.
  return !event.IsAlwaysOpen() && MasterInfo::GetCurrentDateTime() >= event.GetTimeEventEnd();
}
}  // namespace

bool IsUnannounced(const Purchase& purchase) { return IsDateUnknown(purchase) || !RemoteConfig::isFetchedData; }

int StockLeft(const EventShopItemData& item, int index) {
  // Held between 0 and the limit, so 5 bought of 3 leaves 0. A limit of 0 gives 0 as well, though
  // IsInStock takes that as no limit at all.
  return std::clamp(item.limit - User().events.Of(item.eventType).GetPurchasedTimes(index), 0, item.limit);
}

bool IsInStock(const EventShopItemData& item, int index) {
  return !IsOver(GetEventData(item.eventType)) && (item.limit <= 0 || StockLeft(item, index) > 0);
}

int AdsLeft(const BaseGameEventData& event) {
  return std::max(event.limitDailyAd - User().events.Of(event.id).dailyAd, 0);
}

void GiveAdItems(const BaseGameEventData& event) {
  // Asked again here because the ad was started earlier, and the count may have been used up
  // meanwhile.
  if (AdsLeft(event) == 0) return;
  User().events.Of(event.id).WatchDailyAd();
  GiveEventRewards({{event.item, event.itemPerAd}}, event.currency.trackingAd);
}

bool IsAnythingLeft(GameEvent event, int itemsForMove) {
  const BaseGameEventData& data = GetEventData(event);
  return User().events.IsNotifyDailyRewards(event) || AdsLeft(data) > 0 ||
         ItemUtils::GetQuantityHave(data.item) >= itemsForMove;
}

void GiveShopItem(const EventShopItemData& item, int index) {
  UserEventBase& run = User().events.Of(item.eventType);
  run.PurchaseShopItem(index);
  run.AccumulateMoneyPaid(item.priceUsd);
  GiveEventRewards(item.GetRewards(), "buy_item_event");
}

namespace {
void GiveCurrencyPack(const BaseGameEventData& event, const EventCurrencyPack& pack) {
  User().events.Of(event.id).AccumulateMoneyPaid(pack.priceUsd);
  GiveEventRewards(WithVipPoints({{event.item, pack.quantity}}, pack.priceUsd), event.currency.trackingPack);
}

// A code names no event: it is for the first open one whose pass the player lacks.
const BaseGameEventData* EventOfPass(const Purchase& purchase) {
  if (const auto order = purchase.Purpose<EventPassOrder>()) return GameData::staticData.events->Find(order->event);
  for (const BaseGameEventData& event : *GameData::staticData.events)
    if (event.IsOpen() && !User().events.IsPurchasedBattlePass(event.id)) return &event;
  return nullptr;
}

void GiveEventPass(const EventPassProduct& sold, const Purchase& purchase) {
  ToastPurchaseSuccess();
  // Paid before the event is looked up, so the points arrive even if no event matches the order.
  ItemUtils::Receive(ItemType::VIP_POINT, sold.VipPoints(), "buy_battle_pass");
  const BaseGameEventData* event = EventOfPass(purchase);
  if (!event) return;
  // Recorded before the claim below, which could otherwise leave out what the pass adds.
  User().events.PurchaseBattlePass(event->id);
  if (IsOver(*event))
    GiveEventRewards(User().events.ClaimAllCheckInRewards(event->id), "check_in_event");  // no banner is left
}

// Of what the event is played with. After its end that waits for the next run, which is told at the next start of the
// game: with this one it would be lost.
SaleTerms TermsOfPlay(const BaseGameEventData& event, std::function<bool()> isSoldOut = [] { return false; }) {
  return {.isUsedUp = [&event, isSoldOut](const Purchase&) { return IsOver(event) || isSoldOut(); },
          .isTooEarly = [&event](const Purchase& purchase) { return IsUnannounced(purchase) || IsOver(event); }};
}

const ProductKind kEventProducts([](Catalogue& catalogue) {
  // Two products serve the events together, so the event is looked up per order and not captured
  // here.
  for (const EventPassProduct& pass : {kShortEventPass, kLongEventPass})
    catalogue.Add(pass.id, pass.priceUsd, std::bind_front(GiveEventPass, pass),
                  {.isUsedUp =
                       [](const Purchase& order) {
                         const BaseGameEventData* event = EventOfPass(order);
                         return !event || User().events.IsPurchasedBattlePass(event->id);
                       },
                   .isTooEarly = [](const Purchase& order) { return IsUnannounced(order) || !EventOfPass(order); },
                   .isHadOnce = true});
  for (const BaseGameEventData& event : *GameData::staticData.events) {
    for (const EventCurrencyPack& pack : event.currency.packs)
      catalogue.Add(
          pack.product, pack.priceUsd, [&event, &pack](const Purchase&) { GiveCurrencyPack(event, pack); },
          TermsOfPlay(event));
    // Ends at the first place without an item. The place is also the key of the purchase count, so
    // it is captured by value along with the pointer.
    for (int index = 0; const EventShopItemData* item = event.GetShopItemData(index); ++index) {
      // Not sold through the store, yet its place still counts, so later items keep theirs.
      if (item->product.empty()) continue;
      catalogue.Add(
          item->product, item->priceUsd, [item, index](const Purchase&) { GiveShopItem(*item, index); },
          TermsOfPlay(event, [item, index] { return !IsInStock(*item, index); }));
    }
  }
});
}  // namespace
