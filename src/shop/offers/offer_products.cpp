#include "shop/offers/offer_products.h"

#include "core/event_dispatcher.h"
#include "data/goods/level_investment.h"
#include "data/goods/offer_data.h"
#include "data/goods/selective_package.h"
#include "data/items/item_utils.h"
#include "data/profile/vip_data.h"
#include "data/user_data.h"
#include "purchases/catalogue.h"

void ReceiveOffer(const OfferPackageData& offer) {
  ItemUtils::Receive(offer.GetRewards(), Format("buy_bundle_{0}", int(offer.id)), {.showPopup = true});
  User().purchases.PurchasePackage(offer.id);
  PostEvent(EventID::BuyOfferSuccess, &offer);
}

namespace {
void PayCampaignBundle(const BundleCampaignData& bundle) {
  ItemUtils::Receive(bundle.GetRewards(), Format("buy_bundle_campaign_{0}", bundle.mapIndex), {.showPopup = true});
  User().purchases.PurchaseCampaignBundle(bundle.mapIndex);
  PostEvent(EventID::BuyBundleCampaignSuccess);
}

void PayEventPackage(const EventPackageData& package) {
  ItemUtils::Receive(package.GetRewards(), "package_event", {.showPopup = true});
  User().purchases.PurchasePackageMonthly();
  PostEvent(EventID::BuyPackageMonthly);
}

// Who has picked nothing, because he came with a code, gets the first options.
void PaySelectivePackage(const SelectivePackageData& package, const Purchase& purchase) {
  std::vector<RewardData> firstOptions = package.GetOptionalRewards(), rewards = package.GetConstantRewards();
  firstOptions.resize(std::min(firstOptions.size(), std::size_t(package.countSelectRewards)));
  for (const RewardData& picked : purchase.Purpose<std::vector<RewardData>>().value_or(firstOptions))
    rewards.push_back(picked);
  ItemUtils::Receive(rewards, Format("buy_bundle_{0}", int(package.packageId)), {.showPopup = true});
  User().purchases.PurchasePackage(package.packageId);
  PostEvent(EventID::BuyOfferSuccess);
}

void PayLevelInvestment(const Purchase&) {
  const int vipPoints = VipUtils::GetVipPointByPrice(GameData::staticData.levelInvestment->priceUSD);
  User().purchases.PurchaseLevelInvestment();
  ItemUtils::Receive({{ItemType::VIP_POINT, vipPoints}}, "level_investment", {.showPopup = true});
  PostEvent(EventID::BuyOfferSuccess);
}

const ProductKind kOfferProducts([](Catalogue& catalogue) {
  const StaticGameData& tables = GameData::staticData;
  for (const OfferPackageData& offer : *tables.offerPackages)
    if (!offer.isFree) catalogue.Add(offer.product, offer.priceUSD, [&offer](const Purchase&) { ReceiveOffer(offer); });
  for (const BundleCampaignData& bundle : *tables.campaignBundles)
    catalogue.Add(bundle.product, bundle.priceUSD, [&bundle](const Purchase&) { PayCampaignBundle(bundle); });
  for (const EventPackageData& package : *tables.eventPackages)
    catalogue.Add(package.product, package.priceUSD, [&package](const Purchase&) { PayEventPackage(package); });
  for (const SelectivePackageData& package : *tables.selectivePackages)
    catalogue.Add(package.product, package.priceUSD, std::bind_front(PaySelectivePackage, std::cref(package)));
  catalogue.Add(tables.levelInvestment->product, tables.levelInvestment->priceUSD, PayLevelInvestment);
});
}  // namespace
