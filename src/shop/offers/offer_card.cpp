#include "shop/offers/offer_card.h"

#include <cmath>

#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/localize_manager.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_profile_data.h"
#include "data/records/user_purchase_data.h"
#include "data/records/user_turret_data.h"
#include "data/rules/offer_lists.h"
#include "data/user_data.h"
#include "shop/offers/offer_products.h"
#include "views/rewarded_ad.h"

COMPONENT(ElementOffer)

namespace {
// It brings him a few fragments instead, which are worth less.
bool HasUnitOf(const OfferPackageData& offer) {
  return std::ranges::any_of(offer.rewards, [](const RewardData& reward) {
    return (reward.heroDetail && User().heroes.IsAcquired(reward.heroDetail->id)) ||
           (reward.turretDetail && User().turrets.IsAcquired(reward.turretDetail->id));
  });
}

SaleBadge BadgeOf(const OfferPackageData& offer) {
  if (!offer.saleLabel.empty()) return {offer.GetSaleLabel(), SaleBadge::WORD};
  if (offer.valueMultiply > 0) return HasUnitOf(offer) ? SaleBadge() : ValueBadge(offer.valueMultiply);
  if (offer.salePercent <= 0) return {};
  return {Localize("Sale {0}%", int(std::nearbyint(offer.salePercent * 100))), SaleBadge::DISCOUNT};
}

void ReceiveFree(const OfferPackageData& offer, const Purchase& asked) {
  if (User().purchases.IsCompletedPurchasePackage(offer.id)) return;
  ReceiveOffer(offer, asked);
  User().Save(true);
}
}  // namespace

Sale SaleOf(const OfferPackageData& offer) {
  return {.name = offer.GetName(),
          .badge = BadgeOf(offer),
          .tier = offer.tier,
          .rewards = offer.GetRewards(),
          .product = offer.product,
          .salePercent = offer.salePercent,
          .bought = User().purchases.GetPurchasedTimes(offer.id),
          .limit = offer.limitedBuy};
}

void ElementOffer::OnCreate() {
  btFree->clicked.Connect(*this, [this] {
    const Purchase asked{.day = User().profile.lastDayLogin};  // the video may run over midnight
    WatchAdForBonus(*object.FindAbove<BaseUI>(), "rewarded_free_daily_offer",
                    [offer = packageData, asked] { ReceiveFree(*offer, asked); });
  });
  Listen(EventID::BuyOfferSuccess, *this, [this](const OfferPackageData* bought) {
    if (bought == packageData) ReloadInfo();
  });
}

void ElementOffer::Load(const OfferPackageData& shown) {
  packageData = &shown;
  ReloadInfo();
}

void ElementOffer::ReloadInfo() {
  SaleCard& card = object.Get<SaleCard>();
  const Sale sale = SaleOf(*packageData);
  card.Show(sale);
  btFree->object.SetShown(packageData->isFree && sale.Remaining() > 0);
  if (sale.Remaining() == 0) return;
  if (IsExpired(*packageData)) return object.Hide();
  if (const std::optional<DateTime> end = GetExpiry(*packageData))
    card.CountDown(*end, [this] { PostEvent(EventID::TimeOutOffer, packageData); });
}
