#include "data/records/user_purchase_data.h"

#include <algorithm>
#include <cmath>

#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/items.h"
#include "core/master_info.h"
#include "core/static_value.h"
#include "data/goods/offer_data.h"
#include "data/profile/vip_data.h"
#include "data/records/item_utils.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_profile_data.h"
#include "data/user_data.h"
#include "engine/platform/store.h"

namespace {
template <class Value>
bool Contains(const std::vector<Value>& list, const Value& value) {
  return std::ranges::find(list, value) != list.end();
}

void ReceivePack(ItemType type, int quantity) {
  int vipPoints = 0;
  for (const MoneyPackData& pack : *GameData::staticData.moneyPacks)
    if (pack.type == type && pack.quantity == quantity) vipPoints = VipUtils::GetVipPointByPrice(pack.priceUSD);
  ItemUtils::Receive({{type, quantity}, {ItemType::VIP_POINT, vipPoints}}, "", {.showPopup = true});
}
}  // namespace

void UserPurchaseData::SetEverPurchase() { isEverPurchased = isDataChanged = true; }
void UserPurchaseData::NotePaid(PaidPurchase purchase) {
  SetEverPurchase();
  if (const auto due = std::ranges::find(owed, purchase.transaction, &PaidPurchase::transaction); due != owed.end()) {
    purchase.owner = due->owner;
    purchase.isCopied = due->isCopied;
    owed.erase(due);
  }
  purchase.stageId = User().campaign.currentStageId;
  paid.push_back(std::move(purchase));
  if (paid.size() > PaidPurchase::kMostKept) paid.erase(paid.begin());
}
bool UserPurchaseData::IsPaid(const std::string& transaction) const {
  return std::ranges::count(paid, transaction, &PaidPurchase::transaction) > 0;
}
bool UserPurchaseData::IsOwed(const std::string& transaction) const {
  return std::ranges::count(owed, transaction, &PaidPurchase::transaction) > 0;
}
void UserPurchaseData::Owe(const std::vector<PaidPurchase>& purchases) {
  for (const PaidPurchase& one : purchases) {
    if (IsPaid(one.transaction) || IsOwed(one.transaction)) continue;
    owed.push_back(one);
    isDataChanged = true;
  }
}
void UserPurchaseData::OweWhatWasKeptFor(const std::string& owner) {
  const SaveTogether together(PlayerStore());  // a kill in between would leave them nowhere
  std::vector<PaidPurchase> kept = TakeKeptFor(owner);
  if (kept.empty()) return;
  if (paid.size() == PaidPurchase::kMostKept)  // it may have forgotten them
    std::erase_if(kept, [](const PaidPurchase& one) { return one.isCopied; });
  User().ChangeByPayment([&] { Owe(kept); });
}
void UserPurchaseData::NoteCopied(const std::vector<PaidPurchase>& purchases) {
  for (PaidPurchase& one : paid)
    if (const auto copied = std::ranges::find(purchases, one.transaction, &PaidPurchase::transaction);
        copied != purchases.end())
      one = *copied;
  isDataChanged = true;
}
void UserPurchaseData::ActiveRemoveAds() { isRemovedAds = isDataChanged = true; }
void UserPurchaseData::PurchaseGem(int value) { ReceivePack(ItemType::GEM, value); }
void UserPurchaseData::PurchaseGold(int value) { ReceivePack(ItemType::GOLD, value); }
void UserPurchaseData::PurchaseGemsFor(float priceUSD) {
  float perDollar = 0;  // dearer packs bring more
  for (const MoneyPackData& pack : *GameData::staticData.moneyPacks)
    if (pack.type == ItemType::GEM && pack.priceUSD <= priceUSD)
      perDollar = std::max(perDollar, float(pack.quantity) / pack.priceUSD);
  const int gems = int(std::lround(perDollar * priceUSD));
  ItemUtils::Receive({{ItemType::GEM, gems}, {ItemType::VIP_POINT, VipUtils::GetVipPointByPrice(priceUSD)}}, "",
                     {.showPopup = true});
}

// ---- offers
int UserPurchaseData::GetPurchasedTimes(OfferPackageID id) const { return purchasedOffers.ValueOr(id, 0); }

void UserPurchaseData::PurchasePackage(OfferPackageID id) {
  ++purchasedOffers[id];
  isDataChanged = true;
}

bool UserPurchaseData::IsCompletedPurchasePackage(OfferPackageID id) const {
  const OfferPackageData* offer = GameData::staticData.offerPackages->Find(id);
  return offer && GetPurchasedTimes(id) >= std::max(offer->limitedBuy, 1);
}

DateTime UserPurchaseData::GetExpiredTime(OfferPackageID id) const {
  return offerExpiredDates.ValueOr(id, StaticValue::defaultDate);
}

int UserPurchaseData::GetNumberReadyFreePackages() const {
  for (const OfferPackageData& offer : *GameData::staticData.offerPackages)
    if (offer.isFree && GetPurchasedTimes(offer.id) == 0) return 1;
  return 0;
}

bool UserPurchaseData::IsPurchasedSelectiveOffers() const {
  return GetPurchasedTimes(OfferPackageID::SELECTIVE_HEROES) > 0 &&
         GetPurchasedTimes(OfferPackageID::SELECTIVE_GEMSTONES) > 0 &&
         GetPurchasedTimes(OfferPackageID::SELECTIVE_CONSUMABLES) > 0;
}

bool UserPurchaseData::IsPurchasedAnyPackageGoku() const {
  return purchasedOffers.Has(OfferPackageID::GOKU_1) || purchasedOffers.Has(OfferPackageID::GOKU_2) ||
         purchasedOffers.Has(OfferPackageID::GOKU_3);
}

// Some offers stay only for some hours after the player has reached their stage, as bundles do after their map. That
// time begins once, and not before the server's is known. Who plays alone has the device's clock for the server's: when
// that was fast and has been put right, the time begins again.
void UserPurchaseData::BeginSales() {
  if (!MasterInfo::IsFetchedData()) return;
  const DateTime now = MasterInfo::GetCurrentDateTime();
  for (auto& [mapIndex, since] : activatedCampaignBundles) {
    if (since != DateTime() && since <= now) continue;
    since = now;
    isDataChanged = true;
  }
  for (const OfferPackageData& offer : *GameData::staticData.offerPackages) {
    if (offer.period != OfferPackageType::LIMITED || offer.hourExpiredAfterUnlock <= 0) continue;
    const DateTime end = now + TimeSpan::OfHours(offer.hourExpiredAfterUnlock);
    if (User().campaign.currentStageId < offer.stageUnlock) continue;
    if (const DateTime* known = offerExpiredDates.Find(offer.id); known && *known <= end) continue;
    offerExpiredDates[offer.id] = end;
    isDataChanged = true;
  }
}

void UserPurchaseData::ForgetOffers(OfferPackageType period) {
  for (const OfferPackageData& offer : *GameData::staticData.offerPackages)
    if (offer.period == period) purchasedOffers.Remove(offer.id);
}

// ---- the campaign's bundles and gems
void UserPurchaseData::ActiveCampaignBundle(int mapIndex) {
  if (activatedCampaignBundles.Has(mapIndex)) return;
  activatedCampaignBundles[mapIndex] = MasterInfo::IsFetchedData() ? MasterInfo::GetCurrentDateTime() : DateTime();
  isDataChanged = true;
}

void UserPurchaseData::PurchaseCampaignBundle(int mapIndex) { AddOnce(purchasedCampaignBundles, mapIndex); }

bool UserPurchaseData::IsPurchasedCampaignBundle(int mapIndex) const {
  return Contains<SavedId>(purchasedCampaignBundles, mapIndex);
}

std::vector<CampaignBundleSale> UserPurchaseData::GetCampaignBundlesOnSale() const {
  std::vector<CampaignBundleSale> sales;
  if (!MasterInfo::IsFetchedData()) return sales;
  for (const auto& [mapIndex, since] : activatedCampaignBundles) {
    const BundleCampaignData* bundle = GameData::staticData.campaignBundles->Find(mapIndex);
    if (!bundle || IsPurchasedCampaignBundle(mapIndex)) continue;
    const DateTime end = since + TimeSpan::OfHours(bundle->timeOutByHours);
    if (MasterInfo::GetCurrentDateTime() < end) sales.push_back({bundle, end});
  }
  std::ranges::stable_sort(sales, {}, &CampaignBundleSale::end);
  return sales;
}

void UserPurchaseData::ActivePackageCampaignGem() {
  if (isActivePackageCampaignGems) return;
  isActivePackageCampaignGems = isDataChanged = true;
}

void UserPurchaseData::PurchasePackageCampaignGem() {
  if (isPurchasedPackageCampaignGems) return;
  constexpr int kVipPoints = 680;
  User().profile.Receive(ItemType::VIP_POINT, kVipPoints);
  isPurchasedPackageCampaignGems = isDataChanged = true;
}

bool UserPurchaseData::ClaimPackageCampaignGem(int mapIndex) { return AddOnce(claimedMapRewards, mapIndex); }

// ---- subscriptions
void UserPurchaseData::BuySubscription(SubscriptionPackID pack) {
  subProgressions[int(pack)] = 0;
  isDataChanged = true;
  PostEvent(EventID::BuySubscription, pack);
}

bool UserPurchaseData::IsSubscriptionReadyClaim(SubscriptionPackID pack) const {
  return subProgressions.Has(int(pack)) && !Contains(todayClaimedSubs, pack);
}

bool UserPurchaseData::ClaimDailySubscription(SubscriptionPackID pack) {
  if (!IsSubscriptionReadyClaim(pack)) return false;
  ++subProgressions[int(pack)];
  todayClaimedSubs.push_back(pack);
  return isDataChanged = true;
}

int UserPurchaseData::GetSubscriptionDayClaimed(SubscriptionPackID pack) const {
  return subProgressions.ValueOr(int(pack), 0);
}

void UserPurchaseData::CheckExpirySubs() {
  for (const SubscriptionPackID pack : {SubscriptionPackID::Basic, SubscriptionPackID::Premium})
    if (GetSubscriptionDayClaimed(pack) >= kSubscriptionDays) subProgressions.Remove(int(pack));
}

// ---- what begins anew
void UserPurchaseData::ValidateData() {
  for (int* claimed : {&claimedBattlePassFree, &claimedBattlePassPay}) Limit(*claimed, 0, kMaxBattlePassLevel + 1);
  if (User().campaign.currentStageId > 200) ActivePackageCampaignGem();
  BeginSales();
  if (shopArenaHeroList.empty()) SetNewWeekArenaHeroes(false);
  if (shopDungeonHeroList.empty()) SetNewWeekDungeonHeroes(false);
}

void UserPurchaseData::RefreshNewDay() {
  CheckExpirySubs();
  todayClaimedSubs.clear();
  ForgetOffers(OfferPackageType::DAILY);
  battlePassExpToday = 0;
  isDataChanged = true;
}

void UserPurchaseData::RefreshNewWeek() {
  ForgetOffers(OfferPackageType::WEEKLY);
  BeginShopWeek();
  isDataChanged = true;
}

void UserPurchaseData::RefreshNewMonth() {
  isPurchasedBattlePass = false;
  claimedBattlePassFree = claimedBattlePassPay = 0;
  battlePassExp = 0;
  shopMazeItemBuyCount.clear();
  isDataChanged = true;
}
