// The offers of this week in a window of their own, which leaves at once when there are none.
#include "core/feature.h"
#include "core/master_info.h"
#include "core/ui/while_open.h"
#include "data/rules/offer_lists.h"
#include "engine/base/json_text.h"
#include "shop/offers/offer_card.h"

namespace {
class ElementBundleWeekly : public Component {
public:
  std::vector<std::string> puppetsByTier;
  FIELDS(puppetsByTier, imgNPC, objWeekend)

  void OnCreate() override {
    StoreButton& btBuy = object.Get<SaleCard>().BuyButton();
    btBuy.purpose = [] { return ToText(std::string("bundle_weekly_")); };
    btBuy.bought.Connect(*this, [this] { Load(*packageData); });
  }

  void Load(const OfferPackageData& offer) {
    packageData = &offer;
    Sale sale = SaleOf(offer);
    sale.badge = ValueBadge(offer.valueMultiply);
    sale.salePercent = 0;
    object.Get<SaleCard>().Show(sale);
    // It stays: the new week's offers take its place with the new day, a moment later.
    object.Get<SaleCard>().CountDown(MasterInfo::GetCurrentDateTime().EndOfWeek(), [this] { object.Show(); });
    imgNPC->puppet = puppetsByTier.at(std::size_t(offer.tier));
    objWeekend->SetShown(offer.isOnlyWeekend && sale.Remaining() > 0);
  }

private:
  Ref<Puppet> imgNPC;
  Ref<Object> objWeekend;
  const OfferPackageData* packageData = nullptr;
};
COMPONENT(ElementBundleWeekly)

class LBundleWeekly : public BaseUI {
public:
  FIELDS_OF(BaseUI, groupElements)

  void OnEnable() override {
    EveryDay(*this, [this] { ShowOfferCards<ElementBundleWeekly>(*groupElements, ListWeeklyBundles()); });
  }
  void OnFrame() override {
    if (groupElements->Count() == 0) Close();
  }

private:
  Ref<Cells> groupElements;
};
COMPONENT(LBundleWeekly)

const Feature kBundleWeekly(UIKey::BUNDLE_WEEKLY,
                            {.isNewUntilOpened = Always,
                             .ends = [] { return MasterInfo::GetCurrentDateTime() + MasterInfo::GetWeekTimeLeft(); },
                             .isBestAtWeekends = true});
}  // namespace
