#include "data/goods/offer_data.h"

#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "core/master_info.h"
#include "data/profile/vip_data.h"

bool OfferPackageData::IsAvailable() const {
  const DateTime now = MasterInfo::GetCurrentDateTime();
  if (dateExpiredInMiliseconds > 0) return now < DateTime::FromUnixMilliseconds(dateExpiredInMiliseconds);
  return dateUnlockInMiliseconds <= 0 || now >= DateTime::FromUnixMilliseconds(dateUnlockInMiliseconds);
}

std::vector<RewardData> OfferPackageData::GetRewards() const { return WithVipPoints(rewards, priceUSD); }

std::string OfferPackageData::GetName() const { return Localize(displayName); }
std::string OfferPackageData::GetSaleLabel() const { return saleLabel.empty() ? "" : Localize(saleLabel); }

StaticOfferPackageData::StaticOfferPackageData() : StaticTable("tables/offers", {.says = ""}) {
  LeaveOut([](const OfferPackageData& offer) { return offer.isLocked; });
}

std::vector<RewardData> BundleCampaignData::GetRewards() const {
  std::vector<RewardData> all = rewards;
  all.insert(all.begin(), {ItemType::VIP_POINT, VipUtils::GetVipPointByPrice(priceUSD)});
  return all;
}

StaticBundleCampaignData::StaticBundleCampaignData() : StaticTable("tables/campaign_bundles") {
  LeaveOut([](const BundleCampaignData& bundle) { return bundle.isLocked; });
}

std::vector<RewardData> EventPackageData::GetRewards() const { return WithVipPoints(rewards, priceUSD); }
std::vector<RewardData> PackageSaleData::GetRewards() const { return WithVipPoints(rewards, priceUSD); }
