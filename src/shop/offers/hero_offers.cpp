// A hero's offers in a window of their own.
#include "core/feature.h"
#include "core/ids/offers.h"
#include "core/ui/base_ui.h"
#include "data/game_data.h"
#include "data/records/user_purchase_data.h"
#include "data/user_data.h"
#include "shop/offers/offer_card.h"

namespace {
class LPackageHero : public BaseUI {
public:
  std::vector<OfferPackageID> offers;
  FIELDS_OF(BaseUI, offers, cards)

  void OnEnable() override {
    cards->Show<ElementOffer>(offers, [](ElementOffer& card, OfferPackageID id) {
      card.Load(*GameData::staticData.offerPackages->GetData(id));
    });
  }

private:
  Ref<Cells> cards;
};
COMPONENT(LPackageHero)

const Feature kPackageRaizin(
    UIKey::PACKAGE_THOR,
    {.isActive = [] { return !User().purchases.IsCompletedPurchasePackage(OfferPackageID::LIMITED_BUNDLE_RAIZIN); },
     .isNewUntilOpened = Always});
const Feature kPackageSoren(UIKey::PACKAGE_GOKU,
                            {.isActive = [] { return !User().purchases.IsPurchasedAnyPackageGoku(); },
                             .isNewUntilOpened = Always});
}  // namespace
