#include "views/recommendations.h"

#include "core/master_info.h"
#include "core/ui/ui_manager.h"
#include "data/events/remote_config.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_purchase_data.h"
#include "data/user_data.h"
#include "engine/ui/widget_sound.h"
#include "startup/shown_in_run.h"
#include "views/shop_doors.h"

namespace {
constexpr int kLastQuietStage = 200;
constexpr double kBetween = 120;  // seconds
constexpr float kDelay = .5f;

const UserPurchaseData& Purchases() { return User().purchases; }

bool WasRecommended(const std::string& key) { return ThisRun<ShownInRun>().recommendedScreens.contains(key); }

bool IsRaizinOnSale() { return !Purchases().IsCompletedPurchasePackage(OfferPackageID::LIMITED_BUNDLE_RAIZIN); }

// On workdays a coin decides which of the two bundles comes first.
bool IsRaizinFirst() {
  if (!IsRaizinOnSale() || WasRecommended(UIKey::BUNDLE_WEEKLY)) return false;
  return !MasterInfo::GetCurrentDateTime().IsWeekend() && looks.Unit() < .5f;
}

bool IsSubscriptionReady() {
  return MasterInfo::IsFetchedData() && (Purchases().IsSubscriptionReadyClaim(SubscriptionPackID::Basic) ||
                                         Purchases().IsSubscriptionReadyClaim(SubscriptionPackID::Premium));
}

bool AreCampaignGemsOnSale() {
  return Purchases().isActivePackageCampaignGems && !Purchases().isPurchasedPackageCampaignGems;
}

bool IsPackageMonthlyOnSale() {
  return RemoteConfig::IsActivateNow(RemoteConfig::response.data_package_monthly) &&
         !Purchases().isPurchasedPackageMonthly;
}

struct Recommendation {
  const char* key;
  bool (*fits)();
  const char* sound = "";
};
const Recommendation kRecommendations[] = {
    // the first one that fits is shown
    {UIKey::BUNDLE_CAMPAIGN, [] { return Purchases().IsAnyCampaignBundleActivating(); }},
    {UIKey::PACKAGE_STEP, [] { return Purchases().IsActivePackageStep(); }},
    {UIKey::PACKAGE_MONTHLY, IsPackageMonthlyOnSale},
    {UIKey::PACKAGE_THOR, IsRaizinFirst},
    {UIKey::BUNDLE_WEEKLY, [] { return true; }, "sfx_notification"},
    {UIKey::PACKAGE_THOR, IsRaizinOnSale},
    {UIKey::PACKAGE_SUBSCRIPTION, IsSubscriptionReady},
    {UIKey::PACKAGE_GOKU, [] { return !Purchases().IsPurchasedAnyPackageGoku(); }},
    {UIKey::SHOP_OFFERS, [] { return true; }},
    {UIKey::PACKAGE_CAMPAIGN_GEMS, AreCampaignGemsOnSale, "sfx_notification"},
};

void Recommend(const Recommendation& recommendation) {
  ThisRun<ShownInRun>().recommendedScreens.insert(recommendation.key);
  ThisRun<ShownInRun>().lastTimeShowRecommendPopups = Time::real;
  UIManager& manager = *UIManager::Instance();
  manager.ActiveShield(true);
  manager.AfterReal(kDelay, [&manager, recommendation] {
    manager.ActiveShield(false);
    PlayWidgetSound(recommendation.sound);
    if (recommendation.key == std::string_view(UIKey::SHOP_OFFERS)) ShopMemory::Instance().curView = ChooseOffersView();
    OpenUI(recommendation.key, {.isUnasked = true});
  });
}
}  // namespace

void ShowRecommendPopup() {
  if (User().campaign.currentStageId <= kLastQuietStage) return;
  if (Time::real - ThisRun<ShownInRun>().lastTimeShowRecommendPopups < kBetween) return;
  for (const Recommendation& recommendation : kRecommendations)
    if (!WasRecommended(recommendation.key) && recommendation.fits()) return Recommend(recommendation);
}
