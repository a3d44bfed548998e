// A card that sells one offer, for money or for a video: content/cells/offer.json.
#pragma once
#include "core/debug_custom.h"
#include "data/rules/offer_lists.h"
#include "engine/ui/cells.h"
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
};

template <class Card>
void ShowOfferCards(Cells& cells, const OfferList& offers) {
  const int missing = int(offers.size()) - int(cells.object.Children().size());
  if (missing > 0) DebugCustom::LogFormat("Create {0} packages", missing);
  cells.Show<Card>(offers, [](Card& card, const OfferPackageData* offer) { card.Load(*offer); });
}
