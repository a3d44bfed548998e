#include "views/shop_doors.h"

#include "core/static_value.h"
#include "core/ui/ui_manager.h"
#include "data/campaign/campaign_utils.h"
#include "data/records/level_investment.h"
#include "data/records/user_item_data.h"
#include "data/records/user_profile_data.h"
#include "data/records/user_purchase_data.h"
#include "data/rules/offer_lists.h"
#include "data/user_data.h"
#include "views/unlock_toast.h"

ShopMemory& ShopMemory::Instance() {
  static std::map<int, ShopMemory> memories;  // of each player since the game was started
  return memories[UserData::countReplaced];
}

void OpenShop(ShopTab tab) {
  if (!CheckUnlocked(CampaignUtils::STAGE_UNLOCK_SHOP)) return;
  ShopMemory::Instance().curTab = tab;
  OpenUI(UIKey::SHOP);
}

void OpenShopOffers(OfferPackageType view) {
  ShopMemory::Instance().curView = view;
  OpenUI(UIKey::SHOP_OFFERS, {.isPoolingWhenClose = true});
}

void OpenShopOffers() {
  OpenShopOffers(User().purchases.GetNumberReadyFreePackages() > 0 ? OfferPackageType::DAILY : ChooseOffersView());
}

OfferPackageType ChooseOffersView() {
  const bool isAnyLimited = !ListOffers(OfferPackageType::LIMITED).empty();
  if (!User().purchases.IsPurchasedSelectiveOffers() && (!isAnyLimited || looks.Unit() > .5f))
    return OfferPackageType::SPECIAL;
  return isAnyLimited ? OfferPackageType::LIMITED : OfferPackageType::DAILY;
}

bool IsAnythingFreeInShop() { return IsAnythingFree(ShopType::GEMS) || IsAnythingFree(ShopType::GOLD); }

bool IsAnythingFree(ShopType section) {
  const UserProfileData& profile = User().profile;
  if (section == ShopType::CHEST) return User().items.GetQuantityHave(ItemType::KEY_DELUXE_CHEST) > 0;
  if (section == ShopType::GEMS)
    return profile.countWatchAdsOpenChestFreeGems < StaticValue::DAILY_LIMIT_FREE_GEM_CHEST;
  return section == ShopType::GOLD && profile.countWatchAdsExchangeGold < StaticValue::DAILY_LIMIT_EXCHANGE_GOLD;
}

bool IsNotifySpecialOffers() {
  return GameData::staticData.levelInvestment->IsNotifyReady() || !User().purchases.IsPurchasedSelectiveOffers();
}
