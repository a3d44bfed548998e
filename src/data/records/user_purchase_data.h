// What was bought with real money. It keeps count; what a thing costs and gives stands in the tables of offers
// (data/goods/offer_data.h) and with the shops. Those that take tokens have their counters in shop_counts.h.
// Whoever sells pays out first and then notes it here: rewards and note are saved together or not at all.
#pragma once
#include "core/ids.h"
#include "core/ids/offers.h"
#include "core/protected_number.h"
#include "core/saved_id.h"
#include "data/records/paid_purchases.h"
#include "data/records/shop_counts.h"
#include "engine/base/date_time.h"

struct CampaignBundleSale {
  const struct BundleCampaignData* bundle = nullptr;
  DateTime end;
};

class UserPurchaseData : public ShopCounts {
public:
  static constexpr int kSubscriptionDays = 30;
  static constexpr int kBattlePassExpPerLevel = 10, kMaxBattlePassLevel = 30, kMaxBattlePassExpToday = 8;

  void SetEverPurchase();
  void NotePaid(PaidPurchase purchase);  // its goods have just come
  bool IsPaid(const std::string& transaction) const;
  bool IsOwed(const std::string& transaction) const;     // of another save of his; see paid_purchases.h
  void Owe(const std::vector<PaidPurchase>& purchases);  // but for those that it has
  void OweWhatWasKeptFor(const std::string& owner);
  void NoteCopied(const std::vector<PaidPurchase>& purchases);  // as the copy has them
  void ActiveRemoveAds();

  // Gems and gold for money, with the VIP points of their price. These are paid out here.
  void PurchaseGem(int value);
  void PurchaseGold(int value);
  void PurchaseGemsFor(float priceUSD);  // as many as the packs bring for that

  // ---- offers
  int GetPurchasedTimes(OfferPackageID id) const;  // today, this week or ever, as the offer has it
  void PurchasePackage(OfferPackageID id);
  bool IsCompletedPurchasePackage(OfferPackageID id) const;  // as often as it may be bought
  DateTime GetExpiredTime(OfferPackageID id) const;          // StaticValue::defaultDate when its sale hasn't begun
  int GetNumberReadyFreePackages() const;                    // 0 or 1
  bool IsPurchasedSelectiveOffers() const;                   // all three
  bool IsPurchasedAnyPackageGoku() const;

  // ---- bundles that a finished map of the campaign puts on sale
  void ActiveCampaignBundle(int mapIndex);
  void PurchaseCampaignBundle(int mapIndex);
  bool IsPurchasedCampaignBundle(int mapIndex) const;
  std::vector<CampaignBundleSale> GetCampaignBundlesOnSale() const;  // the first one ends first
  bool IsAnyCampaignBundleActivating() const { return !GetCampaignBundlesOnSale().empty(); }

  // ---- gems for each finished map
  void ActivePackageCampaignGem();
  void PurchasePackageCampaignGem();
  bool ClaimPackageCampaignGem(int mapIndex);  // false: that map's gems were claimed before

  // ---- subscriptions: a reward on each of 30 days
  void BuySubscription(SubscriptionPackID pack);
  bool IsSubscriptionReadyClaim(SubscriptionPackID pack) const;
  bool ClaimDailySubscription(SubscriptionPackID pack);  // false: nothing is ready
  int GetSubscriptionDayClaimed(SubscriptionPackID pack) const;

  // ---- the battle pass of this month
  int GetBattlePassLevel() const;  // 0 to 30
  void ReceiveBattlePassExp(int exp);
  void UnlockNextLevel();
  void PurchaseBattlePass();
  bool ClaimBattlePassReward(bool isRewardPay);  // the next one of its row; false: it isn't reached or bought yet
  void ClaimBattlePassAvailableRewards();
  std::vector<RewardData> ClaimPaidSide();  // all that its buyer has reached there

  // ---- a bought pass that ends, whichever it is: what its buyer has reached and not claimed waits until he is home
  void OweOfPass(const std::vector<RewardData>& rewards);

  // ---- rewards for account levels
  void PurchaseLevelInvestment();
  void ClaimLevelInvestmentRewards(int level);

  // ---- packages whose time the server sets. A new time begins a new count.
  void CheckDataTime();
  void ResetPackageStep();
  void ResetPackageMonthly();
  void PurchasePackageMonthly();
  int GetPackageSalePurchaseTimes(int id) const;
  void PurchasePackageStep(int id);
  bool IsPurchasedAllPackageStep() const;
  bool IsActivePackageStep() const;

  void ValidateData() override;
  void RefreshNewDay() override;
  void RefreshNewWeek() override;
  void RefreshNewMonth() override;

  bool isEverPurchased = false, isRemovedAds = false;
  bool isPurchasedPackageCampaignGems = false, isActivePackageCampaignGems = false;
  std::vector<SavedId> claimedMapRewards;  // map indexes
  OrderedMap<int, int> subProgressions;    // days claimed by SubscriptionPackID
  std::vector<SubscriptionPackID> todayClaimedSubs;
  IdMap<int> purchasedOffers;                     // by OfferPackageID
  IdMap<DateTime> offerExpiredDates;              // by OfferPackageID
  IdMap<DateTime> activatedCampaignBundles;       // since when, by map index
  std::vector<SavedId> purchasedCampaignBundles;  // map indexes
  bool isPurchasedBattlePass = false;
  ProtectedInt battlePassExp;
  int claimedBattlePassFree = 0, claimedBattlePassPay = 0;  // rewards, from level 0 on
  ProtectedInt battlePassExpToday;                          // counts up to 8
  int claimedLevel = 0;
  bool isPurchasedLevel = false;
  double timeBeginPackageMonthly = 0;  // milliseconds since 1970, as the next
  bool isPurchasedPackageMonthly = false;
  double timeBeginPackageStep = 0;
  OrderedMap<int, int> purchasedPackageStep;  // times by step
  std::vector<PaidPurchase> paid;             // the newest last
  std::vector<PaidPurchase> owed;             // paid for in a save that has ended: the goods are still to come
  std::vector<RewardData> owedOfPasses;       // that have ended
  FIELDS(isEverPurchased, isRemovedAds, isPurchasedPackageCampaignGems, isActivePackageCampaignGems, claimedMapRewards,
         subProgressions, todayClaimedSubs, purchasedOffers, offerExpiredDates, activatedCampaignBundles,
         purchasedCampaignBundles, countBuyShopArena, shopArenaHeroList, shopArenaItemBuyCount, shopArenaHeroBuyCount,
         shopArenaGearBuyCount, countBuyShopDungeon, shopDungeonHeroList, shopDungeonItemBuyCount,
         shopDungeonHeroBuyCount, shopMazeItemBuyCount, shopGuildItemBuyCount, isPurchasedBattlePass, battlePassExp,
         claimedBattlePassFree, claimedBattlePassPay, battlePassExpToday, claimedLevel, isPurchasedLevel,
         timeBeginPackageMonthly, isPurchasedPackageMonthly, timeBeginPackageStep, purchasedPackageStep, paid, owed,
         owedOfPasses)

private:
  void BeginSales();
  void CheckExpirySubs();
  void ForgetOffers(OfferPackageType period);
  void TellBattlePassChange();
};
