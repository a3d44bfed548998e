// The bundles that finished maps have put on sale for some hours.
#include "core/event_dispatcher.h"
#include "core/feature.h"
#include "core/ids/event_id.h"
#include "core/localize_manager.h"
#include "core/ui/base_ui.h"
#include "data/goods/offer_data.h"
#include "data/records/item_utils.h"
#include "data/records/user_purchase_data.h"
#include "data/user_data.h"
#include "purchases/catalogue.h"
#include "shop/offers/sale_card.h"

namespace {
class LBundleCampaign : public BaseUI {
public:
  FIELDS_OF(BaseUI, cards)

  void OnCreate() override {
    Listen(EventID::BuyBundleCampaignSuccess, *this, [this] { Refresh(); });
  }
  void OnEnable() override { Refresh(); }

private:
  Ref<Cells> cards;

  void Refresh() {
    const std::vector<CampaignBundleSale> sales = User().purchases.GetCampaignBundlesOnSale();
    if (sales.empty()) return AtEndOfFrame([this] { Close(); });
    cards->Show<SaleCard>(sales, [this](SaleCard& card, const CampaignBundleSale& sale) {
      card.Show({.name = Localize("Spoils of map {0}", sale.bundle->mapIndex + 1),
                 .badge = ValueBadge(sale.bundle->valueMultiply),
                 .tier = Tier::SR,
                 .rewards = sale.bundle->GetRewards(),
                 .product = sale.bundle->product});
      card.CountDown(sale.end, [this] { Refresh(); });
    });
  }
};
COMPONENT(LBundleCampaign)

void PayCampaignBundle(const BundleCampaignData& bundle) {
  ItemUtils::Receive(bundle.GetRewards(), Format("buy_bundle_campaign_{0}", bundle.mapIndex), {.showPopup = true});
  User().purchases.PurchaseCampaignBundle(bundle.mapIndex);
  PostEvent(EventID::BuyBundleCampaignSuccess);
}

const ProductKind kCampaignBundles([](Catalogue& catalogue) {
  for (const BundleCampaignData& bundle : *GameData::staticData.campaignBundles)
    catalogue.Add(bundle.product, bundle.priceUSD, [&bundle](const Purchase&) { PayCampaignBundle(bundle); },
                  {.isUsedUp = [&bundle](const Purchase&) {
                    return User().purchases.IsPurchasedCampaignBundle(bundle.mapIndex);
                  }});
});

const Feature kBundleCampaign(UIKey::BUNDLE_CAMPAIGN,
                              {.isActive = [] { return User().purchases.IsAnyCampaignBundleActivating(); },
                               .isNewUntilOpened = Always,
                               .ends = [] { return User().purchases.GetCampaignBundlesOnSale().at(0).end; }});
}  // namespace
