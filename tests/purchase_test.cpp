#include <map>

#include "core/master_info.h"
#include "data/events/remote_config.h"
#include "data/goods/offer_data.h"
#include "data/units/static_unit_data.h"
#include "player_fixture.h"
#include "purchases/in_app_purchase_controller.h"

namespace {
class Purchases : public PlayerTest {
protected:
  ~Purchases() override {
    RemoteConfig::isFetchedData = false;
    RemoteConfig::response.data_package_step.reset();
  }
  UserPurchaseData& purchases = user.purchases;
};

// What the game takes for one elsewhere, in gems: in shops, for chests, for another try.
float GemsFor(const RewardData& reward) {
  using enum ItemType;
  static const std::map<ItemType, float> prices{{GEM, 1},
                                                {GOLD_MULTIPLY_BY_IDLE, 12},
                                                {TOKEN_MULTIPLY_BY_IDLE, 20},
                                                {TICKET_SPIN, 40},
                                                {TICKET_SPIN_GOLDEN, 120},
                                                {TICKET_ARENA, 100},
                                                {TIME_MACHINE_6, 160},
                                                {TIME_MACHINE_12, 300},
                                                {KEY_DELUXE_CHEST, 300},
                                                {KEY_ROYALE_GEMSTONE_CHEST, 240},
                                                {GEMSTONE_BAG_LOW_GRADE, 110},
                                                {EVOLUTION_STONE_RANDOM, 80},
                                                {EVOLUTION_STONE_FIRE, 100},
                                                {EVOLUTION_STONE_THUNDER, 100},
                                                {EVOLUTION_STONE_WATER, 100},
                                                {SIGNATURE_ITEM_MEMORY_CARD, 300},
                                                {TURRET_FRAGMENTS, 30}};
  const auto& units = *GameData::staticData.units;
  const auto isRare = [&](HeroID hero) { return units.GetHeroData(hero)->tier == Tier::R; };
  const auto ofGrade = [](int set) { return 100 * std::pow(3.0f, float(set / 10 - 2)); };  // from uncommon on
  switch (reward.type) {
    case HERO: return isRare(reward.heroDetail->id) ? 600 : 2000;
    case HERO_FRAGMENTS: return isRare(reward.heroFragmentDetail->id) ? 20 : 40;
    case TURRET: return units.GetTurretData(reward.turretDetail->id)->tier == Tier::R ? 500 : 1200;
    case GEARS: return ofGrade(int(reward.gearDetail->id) / 10);
    case GEARS_CHEST: return ofGrade(int(reward.gearChestDetail->id));
    case GEMSTONE: {
      const int level = std::max(reward.gemstoneDetail->level, int(reward.gemstoneDetail->id) % 10);
      return 100 * std::pow(3.0f, float(level - 1));
    }
    default: return prices.at(reward.type);
  }
}

// As a share of what the same money buys in plain gems.
void ExpectValue(const auto& offer, float promised) {
  float gems = 0;
  for (const RewardData& reward : offer.rewards) gems += float(reward.quantity) * GemsFor(reward);
  const float value = gems / (offer.priceUSD * 120);
  EXPECT_TRUE(value >= promised && value < promised + 0.6f)
      << offer.product << " promises " << promised << " and gives " << value;
}
}  // namespace

TEST(Offers, AreWorthAsMuchAsTheyPromiseAndHardlyMore) {
  for (const OfferPackageData& offer : *GameData::staticData.offerPackages)
    if (!offer.isFree) ExpectValue(offer, offer.valueMultiply);
  for (const BundleCampaignData& bundle : *GameData::staticData.campaignBundles)
    ExpectValue(bundle, bundle.valueMultiply);
  for (const EventPackageData& package : *GameData::staticData.eventPackages)
    ExpectValue(package, package.percentBonus);
}

TEST(Offers, HaveAProductOfTheirOwnAndPayItsVipPoints) {
  std::set<std::string> products;
  for (const OfferPackageData& offer : *GameData::staticData.offerPackages) {
    EXPECT_EQ(offer.product.empty(), offer.isFree) << offer.displayName;
    EXPECT_TRUE(products.insert(offer.product).second) << offer.product;
    const RewardData last = offer.GetRewards().back();
    EXPECT_EQ(last.type == ItemType::VIP_POINT && last.quantity > 0, !offer.isFree) << offer.displayName;
  }
  const StaticOfferPackageData& offers = *GameData::staticData.offerPackages;
  EXPECT_EQ(offers.Find(OfferPackageID::LIMITED_BUNDLE_RAIZIN)->product, "com.fellmarch.brakemoor.package.bundle.thor");
  EXPECT_EQ(GameData::staticData.campaignBundles->Find(1)->GetRewards().front().quantity, 300);
}

TEST_F(Purchases, PayGemsAndGoldWithTheVipPointsOfTheirPrice) {
  const struct {
    int gems, vipPoints;
  } cases[]{{100, 60}, {1200, 680}, {14000, 6480}, {300, 0}};
  for (const auto& [gems, vipPoints] : cases) {
    const int gemsBefore = user.items.gem, pointsBefore = user.profile.vipPoints;
    purchases.PurchaseGem(gems);
    EXPECT_EQ(user.items.gem - gemsBefore, gems);
    EXPECT_EQ(user.profile.vipPoints - pointsBefore, vipPoints);
  }
}

TEST_F(Purchases, ArePaidOnceThoughTheStoreTellsOfThemAgain) {
  const std::string product = "com.fellmarch.brakemoor.package.daily2";  // 220 gems
  const int gems = user.items.gem;
  EXPECT_TRUE(InAppPurchaseController::Pay(product, "first"));
  EXPECT_TRUE(InAppPurchaseController::Pay(product, "first"));
  Crash();
  EXPECT_TRUE(InAppPurchaseController::Pay(product, "first"));
  EXPECT_EQ(user.items.gem, gems + 220);
  EXPECT_EQ(purchases.GetPurchasedTimes(OfferPackageID::DAILY_2), 1);
  EXPECT_TRUE(purchases.isEverPurchased);

  EXPECT_TRUE(InAppPurchaseController::Pay(product, "second"));  // he has paid twice
  EXPECT_EQ(user.items.gem, gems + 440);
}

TEST_F(Purchases, WaitForASaveThatLasts) {
  const std::string product = "com.fellmarch.brakemoor.gem1200";
  UserData::isDisableSaveDataLocal = true;
  EXPECT_FALSE(InAppPurchaseController::Pay(product, "early"));
  Crash();
  const int gems = user.items.gem;
  EXPECT_TRUE(InAppPurchaseController::Pay(product, "early"));
  EXPECT_EQ(user.items.gem, gems + 1200);
  ExpectError("Nothing is sold as com.fellmarch.new");
  EXPECT_FALSE(InAppPurchaseController::Pay("com.fellmarch.new", "unknown"));
}

TEST_F(Purchases, OfAnOfferCountForItsDayItsWeekOrForEver) {
  using enum OfferPackageID;
  const struct {
    OfferPackageID offer;
    int nextDay, nextWeek;
  } cases[]{{DAILY_2, 0, 0}, {WEEKLY_10, 1, 0}, {GOKU_1, 1, 1}, {TERM_STARTER_PACK, 1, 1}, {OfferPackageID(999), 1, 1}};
  for (const auto& row : cases) purchases.PurchasePackage(row.offer);
  EXPECT_TRUE(purchases.IsCompletedPurchasePackage(DAILY_2));
  EXPECT_FALSE(purchases.IsCompletedPurchasePackage(WEEKLY_10));  // one more this week
  purchases.RefreshNewDay();
  for (const auto& row : cases) EXPECT_EQ(purchases.GetPurchasedTimes(row.offer), row.nextDay);
  purchases.RefreshNewWeek();
  for (const auto& row : cases) EXPECT_EQ(purchases.GetPurchasedTimes(row.offer), row.nextWeek);
}

TEST_F(Purchases, ALimitedOfferEndsSoManyHoursAfterItsStageWasReached) {
  const OfferPackageID heirani = OfferPackageID::LIMITED_BUNDLE_HEIRANI;  // 72 hours from stage 305 on
  GoTo(DateTime(2024, 5, 20));
  user.campaign.currentStageId = 304;
  purchases.ValidateData();
  EXPECT_EQ(purchases.GetExpiredTime(heirani), StaticValue::defaultDate);
  user.campaign.currentStageId = 305;
  purchases.ValidateData();
  EXPECT_EQ(purchases.GetExpiredTime(heirani), DateTime(2024, 5, 23));
  GoTo(DateTime(2024, 5, 22));
  purchases.ValidateData();
  EXPECT_EQ(purchases.GetExpiredTime(heirani), DateTime(2024, 5, 23));
}

TEST_F(Purchases, ASubscriptionPaysOnceADayForThirtyDays) {
  const SubscriptionPackID pack = SubscriptionPackID::Basic;
  EXPECT_FALSE(purchases.ClaimDailySubscription(pack));
  purchases.BuySubscription(pack);
  for (int day = 1; day <= 30; ++day) {
    EXPECT_TRUE(purchases.ClaimDailySubscription(pack)) << day;
    EXPECT_FALSE(purchases.ClaimDailySubscription(pack)) << "a second tap";
    EXPECT_EQ(purchases.GetSubscriptionDayClaimed(pack), day);
    purchases.RefreshNewDay();
  }
  EXPECT_FALSE(purchases.IsSubscriptionReadyClaim(pack));
}

TEST_F(Purchases, TheBattlePassGivesEachRewardOnce) {
  for (int i = 0; i < 3; ++i) purchases.ReceiveBattlePassExp(3);
  EXPECT_EQ(purchases.battlePassExpToday, 8);
  EXPECT_EQ(purchases.battlePassExp, 9);
  EXPECT_TRUE(purchases.ClaimBattlePassReward(false));   // of level 0
  EXPECT_FALSE(purchases.ClaimBattlePassReward(false));  // level 1 isn't reached
  EXPECT_FALSE(purchases.ClaimBattlePassReward(true));   // nor is the pass bought
  purchases.battlePassExp = 305;
  EXPECT_EQ(purchases.GetBattlePassLevel(), 30);
  purchases.ClaimBattlePassAvailableRewards();
  EXPECT_EQ(purchases.claimedBattlePassFree, 31);
  EXPECT_EQ(purchases.claimedBattlePassPay, 0);
  purchases.RefreshNewMonth();
  EXPECT_EQ(purchases.claimedBattlePassFree, 0);
}

TEST_F(Purchases, AStepPackageBeginsAnewWithItsTime) {
  GoTo(DateTime(2024, 5, 20));
  RemoteConfig::response.data_package_step = EventTimeData{.timeBegin = 1000, .dayDuration = 7};
  purchases.PurchasePackageStep(1);
  purchases.CheckDataTime();
  EXPECT_EQ(purchases.GetPackageSalePurchaseTimes(1), 1) << "the server's settings haven't come";
  RemoteConfig::isFetchedData = true;
  purchases.CheckDataTime();
  purchases.PurchasePackageStep(1);
  purchases.CheckDataTime();
  EXPECT_EQ(purchases.GetPackageSalePurchaseTimes(1), 1);
  RemoteConfig::response.data_package_step->timeBegin = 2000;
  purchases.CheckDataTime();
  EXPECT_EQ(purchases.GetPackageSalePurchaseTimes(1), 0);
}

TEST_F(Purchases, AFinishedMapsBundleIsOnSaleForSomeHoursOrUntilItIsBought) {
  GoTo(DateTime(2024, 5, 20));
  purchases.ActiveCampaignBundle(0);  // the first map has none
  EXPECT_FALSE(purchases.IsAnyCampaignBundleActivating());
  purchases.ActiveCampaignBundle(1);
  EXPECT_TRUE(purchases.IsAnyCampaignBundleActivating());
  GoTo(DateTime(2024, 5, 21));
  purchases.ActiveCampaignBundle(1);  // won again
  EXPECT_FALSE(purchases.IsAnyCampaignBundleActivating());
  purchases.ActiveCampaignBundle(2);
  purchases.PurchaseCampaignBundle(2);
  EXPECT_FALSE(purchases.IsAnyCampaignBundleActivating());
}

TEST_F(Purchases, TheShopsSellThreeCommonAndThreeRareHeroesEachWeek) {
  purchases.BuyArenaItem(ItemType::KEY_DELUXE_CHEST);
  purchases.BuyMazeItem(ItemType::KEY_DELUXE_CHEST);
  purchases.RefreshNewWeek();
  EXPECT_EQ(purchases.GetArenaItemBuyCount(ItemType::KEY_DELUXE_CHEST), 0);
  EXPECT_EQ(purchases.GetMazeItemBuyCount(ItemType::KEY_DELUXE_CHEST), 1) << "the maze counts by months";
  EXPECT_EQ(purchases.countBuyShopArena, 1);
  for (const auto& heroes : {purchases.shopArenaHeroList, purchases.shopDungeonHeroList}) {
    ASSERT_EQ(heroes.size(), 6u);
    EXPECT_EQ(std::set(heroes.begin(), heroes.end()).size(), 6u);
    for (std::size_t i = 0; i < 6; ++i)
      EXPECT_EQ(GameData::staticData.units->GetHeroData(heroes[i])->tier, i < 3 ? Tier::R : Tier::SR);
  }
}
