// The offers that come once only, one at a time: a part of the shop's shelf with gems.
#include "core/event_dispatcher.h"
#include "data/user_data.h"
#include "shop/offers/offer_card.h"

namespace {
class ViewShopHotDeals : public Component {
public:
  FIELDS(element, btPrev, btNext, txPage)

  void OnCreate() override {
    btPrev->clicked.Connect(*this, [this] { Turn(-1); });
    btNext->clicked.Connect(*this, [this] { Turn(1); });
    for (const EventID event : {EventID::BuyOfferSuccess, EventID::TimeOutOffer})
      Listen(event, *this, [this] { AtEndOfFrame([this] { LoadDataPackages(); }); });
  }
  void OnEnable() override { LoadDataPackages(); }

private:
  Ref<ElementOffer> element;
  Ref<Button> btPrev, btNext;
  Ref<Text> txPage;
  std::vector<const OfferPackageData*> dataPackages;
  int curIndex = 0;

  void LoadDataPackages() {
    dataPackages = OffersOnSale(OfferPackageType::LIMITED);
    std::erase_if(dataPackages, [](const OfferPackageData* offer) {
      return GameData::userData.purchases.IsCompletedPurchasePackage(offer->id);
    });
    curIndex = 0;
    dataPackages.empty() ? object.Hide() : ReloadPackages();
  }
  void Turn(int by) {
    const int count = int(dataPackages.size());
    curIndex = (curIndex + by + count) % count;
    ReloadPackages();
  }
  void ReloadPackages() {
    element->Load(*dataPackages.at(std::size_t(curIndex)));
    txPage->text = Format("{0}/{1}", curIndex + 1, dataPackages.size());
  }
};
COMPONENT(ViewShopHotDeals)
}  // namespace
