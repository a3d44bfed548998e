// Tickets and keys, which need no code of their own: a row in content/tables/item_products.json.
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/items.h"
#include "data/game_data.h"
#include "data/goods/offer_data.h"
#include "data/profile/vip_data.h"
#include "data/records/item_utils.h"
#include "purchases/catalogue.h"

namespace {
void PayItems(const ItemProductData& sold) {
  ItemUtils::Receive(WithVipPoints(sold.rewards, sold.priceUSD), sold.trackingPosition, {.showPopup = sold.showPopup});
  if (!sold.showPopup) ToastPurchaseSuccess();
  if (sold.rewards.at(0).type == ItemType::KEY_ROYALE_GEMSTONE_CHEST) PostEvent(EventID::BuyKeyGemstoneRoyaleSuccess);
}

const ProductKind kItemProducts([](Catalogue& catalogue) {
  for (const ItemProductData& sold : *GameData::staticData.itemProducts)
    catalogue.Add(sold.product, sold.priceUSD, [&sold](const Purchase&) { PayItems(sold); });
});
}  // namespace
