#include "shop/offers/offer_products.h"

#include "core/event_dispatcher.h"
#include "data/goods/offer_data.h"
#include "data/items/item_utils.h"
#include "data/user_data.h"
#include "purchases/catalogue.h"

void ReceiveOffer(const OfferPackageData& offer) {
  ItemUtils::Receive(offer.GetRewards(), Format("buy_bundle_{0}", int(offer.id)), {.showPopup = true});
  User().purchases.PurchasePackage(offer.id);
  PostEvent(EventID::BuyOfferSuccess, &offer);
  if (offer.id >= OfferPackageID::GOKU_1 && offer.id <= OfferPackageID::GOKU_3)
    PostEvent(EventID::BuyPackageGokuSuccess);
}

namespace {
const ProductKind kOfferProducts([](Catalogue& catalogue) {
  for (const OfferPackageData& offer : *GameData::staticData.offerPackages)
    if (!offer.isFree) catalogue.Add(offer.product, offer.priceUSD, [&offer](const Purchase&) { ReceiveOffer(offer); });
});
}  // namespace
