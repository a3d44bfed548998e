// The shop of bingo and of the pool party: cells/popup_event_shop.
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "core/master_info.h"
#include "core/ui/ui_manager.h"
#include "data/profile/vip_data.h"
#include "data/records/item_utils.h"
#include "data/records/user_event_data.h"
#include "data/user_data.h"
#include "events/shared/event_goods.h"
#include "events/shared/event_screen.h"
#include "events/shared/event_shop_card.h"
#include "purchases/in_app_purchase_controller.h"
#include "views/refresh_time.h"
#include "views/rewarded_ad.h"

namespace {
// Fills its cards from the table of the event on whose screen it sits. A card knows nothing of the
// table: its offer carries a buy action that leads back to Buy with the row and its index.
class PopupEventShop : public BaseUI {
public:
  FIELDS_OF(BaseUI, txTimeLeft, elements)

  void OnCreate() override { ShowTimeToNewDay(*txTimeLeft); }
  void OnEnable() override {
    Listen({EventID::EventItemChanged, EventID::NewDay}, *this, [this] { ReloadElements(); });
    ReloadElements();
  }

private:
  Ref<Text> txTimeLeft;
  Ref<Cells> elements;

  void ReloadElements() {
    const BaseGameEventData& event = EventScreen::Around(*this).Event();
    int cards = 0;
    // `index` counts the table's rows and `cards` the cards in use, so a locked row leaves no gap.
    // If row 1 of rows 0 to 2 is locked, row 2 goes to card 1 but keeps index 2, by which its
    // stock is counted.
    for (int index = 0; const EventShopItemData* item = event.GetShopItemData(index); ++index)
      if (!item->isLocked) elements->At<BaseEventShopItem>(cards++).Show(OfferOf(*item, index));
    elements->HideFrom(cards);
  }

  // A daily item may promise its return only if the event outlasts the coming midnight. At 15:00
  // the day's start plus 24 hours is that midnight; an event that ends exactly then doesn't count
  // as open.
  bool IsOpenTomorrow() {
    const BaseGameEventData& event = EventScreen::Around(*this).Event();
    const DateTime tomorrow = MasterInfo::GetCurrentDateTime().StartOfDay() + TimeSpan::OfHours(24);
    return event.IsAlwaysOpen() || event.GetTimeEventEnd() > tomorrow;
  }

  EventOffer OfferOf(const EventShopItemData& item, int index) {
    EventOffer offer{.item = GetEventData(item.eventType).item,
                     .quantity = item.itemReceive,
                     .priceGems = item.priceGems,
                     .bonus = item.bonus,
                     .isInStock = IsInStock(item, index),
                     .isDaily = item.isDaily && IsOpenTomorrow(),
                     .buy = [this, &item, index] { Buy(item, index); }};
    if (item.priceUsd > 0) {
      // While the store doesn't know the product, the table's own dollar price is shown, so the
      // card never looks free for want of a price.
      const bool isKnown = InAppPurchaseController::GetProduct(item.product);
      offer.priceText = isKnown ? InAppPurchaseController::PriceText(item.product) : Format("{0}$", item.priceUsd);
      offer.vipPoints = VipUtils::GetVipPointByPrice(item.priceUsd);
    }
    // StockLeft is meant for items with a limit. One without keeps an empty stock text and gets no
    // dot, even if it is free.
    if (item.limit > 0) {
      offer.stock = Localize(item.isDaily ? "Daily Stock: {0}" : "Stock: {0}", StockLeft(item, index));
      offer.hasDot = offer.isInStock && item.IsFree();
    }
    return offer;
  }

  void Buy(const EventShopItemData& item, int index) {
    if (!IsInStock(item, index)) return ReloadElements();  // the event has ended meanwhile
    if (item.IsFree()) return BuyForAd(item, index);
    // No gem price at this point means money. Nothing is given here, because the store confirms
    // later.
    if (item.priceGems <= 0) return InAppPurchaseController::BuyProductID(item.product, *this);
    // Exactly enough will do: a price of 50 passes with 50 gems.
    if (ItemUtils::GetQuantityHave(ItemType::GEM) < item.priceGems)
      return UIManager::Instance()->ShowToastMessageError(MessageErrorType::NOT_ENOUGH_GEMS);
    ItemUtils::Consume(ItemType::GEM, item.priceGems, "buy_item_event");
    GiveShopItem(item, index);
  }

  static void BuyForAd(const EventShopItemData& item, int index) {
    WatchRewardedAd("event_shop_item", [&item, index] {
      // Time passes during the ad, so the stock is asked again; without any left, no ad is counted
      // and nothing is given. The action doesn't hold the popup, only the row and its index.
      if (!IsInStock(item, index)) return;
      User().events.Of(item.eventType).WatchDailyAd();
      GiveShopItem(item, index);
    });
  }
};
COMPONENT(PopupEventShop)
}  // namespace
