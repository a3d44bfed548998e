#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "core/master_info.h"
#include "core/static_value.h"
#include "data/events/remote_config.h"
#include "data/goods/offer_data.h"
#include "data/records/item_utils.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_item_data.h"
#include "data/records/user_profile_data.h"
#include "data/records/user_purchase_data.h"
#include "data/units/static_unit_data.h"
#include "player_fixture.h"
#include "purchases/in_app_purchase_controller.h"
#include "startup/net/server_copy.h"

namespace {
class Purchases : public PlayerTest {
protected:
  ~Purchases() override {
    RemoteConfig::isFetchedData = false;
    RemoteConfig::response.data_package_step.reset();
  }
  UserPurchaseData& purchases = user.purchases;
};
}  // namespace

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

TEST_F(Purchases, ShowTheGoldThatTheyBroughtThoughAnHourBringsMoreByNow) {
  const std::vector<RewardData> sold{{ItemType::GOLD_MULTIPLY_BY_IDLE, 10}};
  user.campaign.currentStageId = 305;
  const int brought = ItemUtils::IdentifyItems(sold)[0].quantity;
  purchases.NotePaid({.transaction = "one", .product = "hours"});
  user.campaign.currentStageId = 805;
  const int today = ItemUtils::IdentifyItems(sold)[0].quantity;
  ASSERT_GT(today, brought);
  EXPECT_EQ(ItemUtils::AsPaid(sold, "hours")[0].quantity, brought);
  purchases.paid[0].stageId = 0;  // as older versions saved it
  EXPECT_EQ(ItemUtils::AsPaid(sold, "hours")[0].quantity, today);
}

TEST_F(Purchases, ShowAnOutfitOfAnEarlierPackageAsTheFragmentsThatCame) {
  const EventPackageData& package = (*GameData::staticData.eventPackages)[0];
  const auto shown = [&] { return ItemUtils::AsPaid(package.GetRewards(), package.product).at(0).type; };
  EXPECT_TRUE(InAppPurchaseController::Pay(package.product, "one"));
  EXPECT_EQ(shown(), ItemType::OUTFIT);
  EXPECT_TRUE(InAppPurchaseController::Pay(package.product, "two"));
  EXPECT_EQ(shown(), ItemType::HERO_FRAGMENTS);
}

TEST_F(Purchases, ShowAHeroWhomHeHadAsTheFragmentsThatCame) {
  const std::string product = "com.fellmarch.brakemoor.package.old.school.team";  // with these two
  const std::vector<RewardData> sold{RewardData(RewardHeroDetail{HeroID::BIG_DADDY}),
                                     RewardData(RewardHeroDetail{HeroID::KAREN})};
  user.heroes.ReceiveHero(HeroID::KAREN, Quality::COMMON, 1);
  EXPECT_TRUE(InAppPurchaseController::Pay(product, "one"));
  const std::vector<RewardData> shown = ItemUtils::AsPaid(sold, product);
  EXPECT_EQ(shown.at(0).type, ItemType::HERO);
  EXPECT_EQ(shown.at(1).type, ItemType::HERO_FRAGMENTS);
}

TEST_F(Purchases, ThatTheSaveBroughtFromAnotherPhoneAreNotPaidAgain) {
  const int gems = user.items.gem;
  purchases.NotePaid({"there", "com.fellmarch.brakemoor.gem1200"});
  EXPECT_TRUE(InAppPurchaseController::Pay("com.fellmarch.brakemoor.gem1200", "there"));
  EXPECT_EQ(user.items.gem, gems);
}

TEST_F(Purchases, BelongToWhoHasPaid) {
  const auto save = [](const std::string& owner, const std::vector<PaidPurchase>& paid, int countUncopied = 9) {
    return Format(R"({"copyOwner":"{0}","profile":{"countUncopied":{1}},"purchases":{"paid":{2}}})", owner,
                  countUncopied, ToText(paid));
  };
  const auto of = [](const std::string& owner, bool isCopied, const std::string& name = "gems") {
    return PaidPurchase{.transaction = name, .owner = owner, .isCopied = isCopied};
  };
  std::vector<PaidPurchase> hundred;
  for (int i = 0; i < 100; ++i) hundred.push_back(of("ada", true, Format("other {0}", i)));
  const struct {
    const char* why;
    std::string from, into;
    std::size_t count;
  } cases[]{
      {"hers, in another save of hers", save("ada", {of("ada", true)}), save("ada", {}), 1},
      {"hers, in his", save("ada", {of("ada", true)}), save("bo", {}), 0},
      {"hers, though no copy has it", save("ada", {of("ada", false)}), save("bo", {}), 0},
      {"nobody's yet", save("", {of("", false)}), save("bo", {}), 1},
      {"an older save, in her copy", save("ada", {of("", false)}, 0), save("bo", {}), 0},
      {"forgotten by a full list", save("ada", {of("ada", true)}), save("ada", hundred), 0},
      {"new to a full list", save("ada", {of("ada", false)}), save("ada", hundred), 1},
  };
  for (const auto& row : cases) EXPECT_EQ(PaidOnlyIn(row.from, row.into).size(), row.count) << row.why;
}

// She has bought on a dead line; then somebody else goes on with his own save on that phone.
TEST_F(Purchases, WaitForTheirOwnerWhenHerSaveEnds) {
  purchases.NotePaid({.transaction = "nobody's"});
  purchases.NotePaid({.transaction = "lone", .owner = "ada"});
  user.ReplaceWithNewData(R"({"copyOwner":"bo","profile":{}})");
  user.Load();
  EXPECT_TRUE(TakeKeptFor("bo").empty());
  const std::vector<PaidPurchase> kept = TakeKeptFor("ada");
  ASSERT_EQ(kept.size(), 1u);
  EXPECT_EQ(kept[0].transaction, "lone");
  EXPECT_TRUE(TakeKeptFor("ada").empty()) << "once";
}

TEST_F(Purchases, ThatWaitedForTheirOwnerOutliveAKillAsSheComesBack) {
  purchases.NotePaid({.transaction = "lone", .owner = "ada"});
  user.ReplaceWithNewData(R"({"copyOwner":"bo","profile":{"isAhead":false,"copiesOnTheirWay":[7]}})");
  user.Load();
  purchases.OweWhatWasKeptFor("ada");
  Crash();
  ASSERT_EQ(purchases.owed.size(), 1u);
  EXPECT_EQ(purchases.owed[0].transaction, "lone");
  EXPECT_TRUE(ServerCopy::HasGrownInto(R"({"profile":{"copiesOnTheirWay":[7,8]}})")) << "she has won nothing";
}

TEST_F(Purchases, ThatCantBeReadHoldUpNoOthers) {
  PlayerStore().Set("purchases_of_others", "half a li");
  ExpectError("purchases_of_others");
  EXPECT_TRUE(TakeKeptFor("ada").empty());
  EXPECT_TRUE(TakeKeptFor("ada").empty()) << "told once";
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
  purchases.RefreshNewDay();
  purchases.ReceiveBattlePassExp(3);
  EXPECT_EQ(purchases.battlePassExpToday, 3) << "battles pay for it again";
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
