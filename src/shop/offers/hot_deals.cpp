// The offers that come once only, one at a time: a part of the shop's shelf with gems.
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "data/rules/offer_lists.h"
#include "shop/offers/offer_card.h"

namespace {
class ViewShopHotDeals : public Component {
public:
  FIELDS(element, btPrev, btNext, groupDots)

  void OnCreate() override {
    btPrev->clicked.Connect(*this, [this] { Turn(-1); });
    btNext->clicked.Connect(*this, [this] { Turn(1); });
    Listen({EventID::TimeOutOffer, EventID::MasterInfoReconnect}, *this, [this] { BeginAnew(); });
    Listen(EventID::BuyOfferSuccess, *this, [this](const OfferPackageData* bought) {
      if (bought->period == OfferPackageType::LIMITED) BeginAnew();
    });
    dataPackages = ListHotDeals();
  }
  void OnEnable() override { ReloadPackages(); }

private:
  Ref<ElementOffer> element;
  Ref<Button> btPrev, btNext;
  Ref<Cells> groupDots;
  OfferList dataPackages;
  int curIndex = 0;

  void BeginAnew() {
    dataPackages = ListHotDeals();
    curIndex = 0;
    ReloadPackages();
  }
  void Turn(int by) {
    const int count = int(dataPackages.size());
    curIndex = (curIndex + by + count) % count;
    ReloadPackages();
  }
  void ReloadPackages() {
    object.SetShown(!dataPackages.empty());
    if (dataPackages.empty()) return;
    const OfferPackageData* shown = dataPackages.at(std::size_t(curIndex));
    if (IsExpired(*shown)) return BeginAnew();  // while another one was shown
    for (const Ref<Button>& arrow : {btPrev, btNext}) arrow->object.SetShown(dataPackages.size() > 1);
    groupDots->Show<Image>(dataPackages, [shown](Image& dot, const OfferPackageData* offer) {
      dot.object.Part("dotActive").SetShown(offer == shown);
    });
    element->object.Show();
    element->Load(*shown);
  }
};
COMPONENT(ViewShopHotDeals)
}  // namespace
