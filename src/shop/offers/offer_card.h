// A card that sells one offer, for money or for a video: content/cells/offer.json.
#pragma once
#include "data/goods/offer_data.h"
#include "shop/offers/sale_card.h"

Sale SaleOf(const OfferPackageData& offer);

class ElementOffer : public Component {
public:
  void Load(const OfferPackageData& shown);  // hides the card of one whose time is up

  FIELDS(btFree)
  void OnCreate() override;

private:
  Ref<Button> btFree;
  const OfferPackageData* packageData = nullptr;

  void ReloadInfo();
  void ReceiveFree();
};
