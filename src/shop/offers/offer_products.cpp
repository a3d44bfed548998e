#include "shop/offers/offer_products.h"

#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "data/goods/offer_data.h"
#include "data/records/item_utils.h"
#include "data/records/user_purchase_data.h"
#include "data/user_data.h"
#include "purchases/catalogue.h"

void ReceiveOffer(const OfferPackageData& offer, const std::string& place) {
  ItemUtils::Receive(offer.GetRewards(), Format("{0}{1}", place, int(offer.id)), {.showPopup = true});
  User().purchases.PurchasePackage(offer.id);
  PostEvent(EventID::BuyOfferSuccess, &offer);
  if (offer.id >= OfferPackageID::GOKU_1 && offer.id <= OfferPackageID::GOKU_3)
    PostEvent(EventID::BuyPackageGokuSuccess);
}

namespace {
const ProductKind kOfferProducts([](Catalogue& catalogue) {
  for (const OfferPackageData& offer : *GameData::staticData.offerPackages)
    if (!offer.isFree)
      catalogue.Add(
          offer.product, offer.priceUSD,
          [&offer](const Purchase& purchase) {
            const std::optional<std::string> place = purchase.Purpose<std::string>();
            place ? ReceiveOffer(offer, *place) : ReceiveOffer(offer);
          },
          {.isUsedUp = [&offer](const Purchase&) { return User().purchases.IsCompletedPurchasePackage(offer.id); }});
});
}  // namespace
