// A hero's offers in a window of their own.
#include "core/feature.h"
#include "core/ids/offers.h"
#include "core/ui/ui_manager.h"
#include "data/game_data.h"
#include "data/records/user_purchase_data.h"
#include "data/user_data.h"
#include "shop/offers/offer_card.h"
#include "views/cells/reward_details.h"

namespace {
class LPackageHero : public BaseUI {
public:
  std::vector<OfferPackageID> offers;
  FIELDS_OF(BaseUI, offers, cards, look)

  void OnCreate() override {
    look->clicked.Connect(*this, [this] {  // the first offer begins with the hero himself
      UIManager::Instance()->ShowTooltips(
          TextAbout(GameData::staticData.offerPackages->GetData(offers.at(0))->rewards.at(0)));
    });
  }

  void OnEnable() override {
    cards->Show<ElementOffer>(offers, [](ElementOffer& card, OfferPackageID id) {
      card.Load(*GameData::staticData.offerPackages->GetData(id));
    });
  }

private:
  Ref<Cells> cards;
  Ref<Button> look;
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
