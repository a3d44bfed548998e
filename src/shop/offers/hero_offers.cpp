// A hero's offers in a window of their own.
#include "core/ui/base_ui.h"
#include "data/game_data.h"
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
}  // namespace
