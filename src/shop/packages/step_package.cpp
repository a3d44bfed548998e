// The package that the server puts on sale for some days in steps, each dearer and richer than the one before.
#include "core/event_dispatcher.h"
#include "core/feature.h"
#include "core/ids/event_id.h"
#include "core/localize_manager.h"
#include "core/ui/base_ui.h"
#include "core/widgets/countdown.h"
#include "data/events/remote_config.h"
#include "data/goods/offer_data.h"
#include "data/records/item_utils.h"
#include "data/records/user_purchase_data.h"
#include "data/user_data.h"
#include "purchases/catalogue.h"
#include "shop/offers/sale_card.h"

namespace {
class LPackageStep : public BaseUI {
public:
  FIELDS_OF(BaseUI, cards, txTimeLeft)

  void OnCreate() override {
    Listen(EventID::BuyPackageSale, *this, [this] { Refresh(); });
  }
  void OnEnable() override {
    if (!User().purchases.IsActivePackageStep()) return AtEndOfFrame([this] { Close(); });
    Refresh();
    Countdown::Until(
        *txTimeLeft, RemoteConfig::response.data_package_step->GetDateTimeEnd(),
        [](TimeSpan left) { return Localize("Ends in: {0}", GetFormattedTimerShort(left)); }, [this] { Close(); });
  }

private:
  Ref<Cells> cards;
  Ref<Text> txTimeLeft;

  void Refresh() {
    cards->Show<SaleCard>(*GameData::staticData.packageSteps, [](SaleCard& card, const PackageSaleData& step) {
      card.Show({.name = Localize("Step {0}", step.id),
                 .badge = ValueBadge(step.valueMultiply),
                 .tier = step.tier,
                 .rewards = step.GetRewards(),
                 .product = step.product,
                 .bought = User().purchases.GetPackageSalePurchaseTimes(step.id),
                 .limit = step.limit});
      card.BuyButton().purpose = [] { return ToText(User().purchases.timeBeginPackageStep); };
    });
  }
};
COMPONENT(LPackageStep)

// A purchase that is confirmed after its days doesn't use up those that have begun since.
void PayPackageStep(const PackageSaleData& step, const Purchase& purchase) {
  UserPurchaseData& purchases = User().purchases;
  ItemUtils::Receive(step.GetRewards(), Format("package_step_{0}", step.id), {.showPopup = true});
  if (purchase.Purpose<double>().value_or(purchases.timeBeginPackageStep) == purchases.timeBeginPackageStep)
    purchases.PurchasePackageStep(step.id);
  PostEvent(EventID::BuyPackageSale);
}

const ProductKind kPackageSteps([](Catalogue& catalogue) {
  for (const PackageSaleData& step : *GameData::staticData.packageSteps)
    catalogue.Add(step.product, step.priceUSD, std::bind_front(PayPackageStep, std::cref(step)),
                  {.isUsedUp = [&step](const Purchase&) {
                    return User().purchases.GetPackageSalePurchaseTimes(step.id) >= step.limit;
                  }});
});

const Feature kPackageStep(UIKey::PACKAGE_STEP,
                           {.isActive = [] { return User().purchases.IsActivePackageStep(); },
                            .isNewUntilOpened = Always,
                            .ends = [] { return RemoteConfig::response.data_package_step->GetDateTimeEnd(); }});
}  // namespace
