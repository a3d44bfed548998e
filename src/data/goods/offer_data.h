// What is sold for real money: the shop's offers, a bundle for each map of the campaign, the month's
// package, gems and gold.
//   const OfferPackageData* offer = GameData::staticData.offerPackages->Find(OfferPackageID::DAILY_2);
// What was bought is in User().purchases.
#pragma once
#include "core/ids/items.h"
#include "core/ids/offers.h"
#include "data/reward.h"
#include "data/static_table.h"

struct OfferPackageData {
  bool IsAvailable() const;                                    // its dates allow the sale
  std::vector<RewardData> GetRewards() const;                  // with the VIP points
  std::string GetName() const;                                 // in the player's language, as the next
  std::string GetSaleLabel() const;                            // empty when there is none
  const std::string& GetProductId() const { return product; }  // not used yet

  bool isLocked = false;    // not in the game
  bool isFree = false;      // for an ad
  std::string displayName;  // English
  OfferPackageID id{};
  std::string product;  // the store's name for it; none when the store doesn't sell it
  OfferPackageType period = OfferPackageType::LIMITED;
  bool isOnlyWeekend = false;
  int stageUnlock = 0;             // the campaign's stage from which it is shown
  int hourExpiredAfterUnlock = 0;  // 0: it stays
  std::int64_t dateUnlockInMiliseconds = 0, dateExpiredInMiliseconds = 0;  // since 1970; 0: none
  Tier tier = Tier::R;                                                     // the colour of its card
  float salePercent = 0;
  std::string saleLabel;    // English
  float valueMultiply = 0;  // what it is worth, as a share of its price
  int indexDisplay = 0;     // higher ones come first
  int limitedBuy = 1;       // for each day, each week or ever
  float priceUSD = 0;       // shown until the store tells its price
  std::vector<RewardData> rewards;
  FIELDS(isLocked, isFree, displayName, id, product, period, isOnlyWeekend, stageUnlock, hourExpiredAfterUnlock,
         dateUnlockInMiliseconds, dateExpiredInMiliseconds, tier, salePercent, saleLabel, valueMultiply, indexDisplay,
         limitedBuy, priceUSD, rewards)
};

struct StaticOfferPackageData : StaticTable<OfferPackageData, &OfferPackageData::id> {
  StaticOfferPackageData();
};

struct BundleCampaignData {
  std::vector<RewardData> GetRewards() const;  // the VIP points first

  int mapIndex = 0;  // whose last stage puts it on sale; the first map is 0
  std::string product;
  bool isLocked = false;
  float timeOutByHours = 0;
  float priceUSD = 0;
  float valueMultiply = 0;
  std::vector<RewardData> rewards;
  FIELDS(mapIndex, product, isLocked, timeOutByHours, priceUSD, valueMultiply, rewards)
};

struct StaticBundleCampaignData : StaticTable<BundleCampaignData, &BundleCampaignData::mapIndex> {
  StaticBundleCampaignData();

  bool IsMapHasBundle(int mapIndex) const { return Find(mapIndex); }
};

struct EventPackageData {
  std::vector<RewardData> GetRewards() const;  // with the VIP points

  int id = 0;
  std::string displayName;                  // English
  std::string product;                      // one for all
  float percentBonus = 0, percentSale = 0;  // shown: what it gives more, or costs less
  float priceUSD = 0;
  std::vector<RewardData> rewards;
  FIELDS(id, displayName, product, percentBonus, percentSale, priceUSD, rewards)
};

struct StaticEventPackageData : StaticTable<EventPackageData, &EventPackageData::id> {
  StaticEventPackageData() : StaticTable("tables/event_packages") {}
};

struct MoneyPackData {
  std::string product;
  ItemType type = ItemType::GEM;  // or gold
  int quantity = 0;
  float priceUSD = 0;
  FIELDS(product, type, quantity, priceUSD)
};

struct StaticMoneyPackData : StaticTable<MoneyPackData, &MoneyPackData::product> {
  StaticMoneyPackData() : StaticTable("tables/money_packs") {}
};

// The idle rewards that wait now, several times over.
struct IdleRewardsProductData {
  std::string product;
  int times = 1;
  float priceUSD = 0;
  FIELDS(product, times, priceUSD)
};

struct StaticIdleRewardsProductData : StaticTable<IdleRewardsProductData, &IdleRewardsProductData::product> {
  StaticIdleRewardsProductData() : StaticTable("tables/idle_rewards_products") {}
};

// Tickets, keys and other single things.
struct ItemProductData {
  std::string product;
  std::vector<RewardData> rewards;
  float priceUSD = 0;
  std::string trackingPosition;
  bool showPopup = false;  // else a toast tells that they have come
  FIELDS(product, rewards, priceUSD, trackingPosition, showPopup)
};

struct StaticItemProductData : StaticTable<ItemProductData, &ItemProductData::product> {
  StaticItemProductData() : StaticTable("tables/item_products") {}
};

// One step of the package that is sold step by step while the server says so.
struct PackageSaleData {
  std::vector<RewardData> GetRewards() const;  // with the VIP points

  int id = 0;
  int limit = 1;  // how often it can be bought each time
  std::string product;
  float priceUSD = 0, valueMultiply = 0;
  Tier tier = Tier::R;
  std::vector<RewardData> rewards;
  FIELDS(id, limit, product, priceUSD, valueMultiply, tier, rewards)
};

struct StaticPackageSaleData : StaticTable<PackageSaleData, &PackageSaleData::id> {
  StaticPackageSaleData() : StaticTable("tables/package_steps") {}
};
