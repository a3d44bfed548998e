#include "shop/offers/offer_products.h"

#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "data/goods/offer_data.h"
#include "data/records/item_utils.h"
#include "data/records/user_purchase_data.h"
#include "data/user_data.h"

namespace {
// What was bought before midnight leaves the new day's, or week's, for sale.
bool IsOfThisPeriod(const OfferPackageData& offer, const Purchase& purchase) {
  if (offer.period == OfferPackageType::DAILY) return purchase.IsOfToday();
  return offer.period != OfferPackageType::WEEKLY || purchase.IsOfThisWeek();
}
}  // namespace

void ReceiveOffer(const OfferPackageData& offer, const Purchase& purchase) {
  const std::string place = purchase.Purpose<std::string>().value_or("buy_bundle_");
  ItemUtils::Receive(offer.GetRewards(), Format("{0}{1}", place, int(offer.id)), {.showPopup = true});
  if (IsOfThisPeriod(offer, purchase)) User().purchases.PurchasePackage(offer.id);
  PostEvent(EventID::BuyOfferSuccess, &offer);
  if (offer.id >= OfferPackageID::GOKU_1 && offer.id <= OfferPackageID::GOKU_3)
    PostEvent(EventID::BuyPackageGokuSuccess);
}

namespace {
const ProductKind kOfferProducts([](Catalogue& catalogue) {
  for (const OfferPackageData& offer : *GameData::staticData.offerPackages)
    if (!offer.isFree)
      catalogue.Add(
          offer.product, offer.priceUSD, std::bind_front(ReceiveOffer, std::cref(offer)),
          {.isUsedUp = [&offer](const Purchase&) { return User().purchases.IsCompletedPurchasePackage(offer.id); }});
});
}  // namespace
