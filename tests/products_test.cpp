// Every product of the catalogue, through all that can happen between a tap and the store's answer.
#include "core/ids/game_event.h"
#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "core/master_info.h"
#include "core/services/analytics.h"
#include "core/ui/ui_manager.h"
#include "data/campaign/campaign_stage.h"
#include "data/goods/offer_data.h"
#include "data/modes/mode_maze_data.h"
#include "data/profile/vip_data.h"
#include "data/records/package_data.h"
#include "data/records/selective_package.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_item_data.h"
#include "data/records/user_mode_maze_data.h"
#include "data/records/user_profile_data.h"
#include "data/records/user_purchase_data.h"
#include "data/records/whole_save.h"
#include "engine/base/device_clock.h"
#include "engine/play/service_answers.h"
#include "event_fixture.h"
#include "home/campaign/idle_products.h"
#include "purchases/catalogue.h"
#include "purchases/in_app_purchase_controller.h"
#include "startup/outside/stand_ins.h"

namespace {
struct SalesReports : Analytics {
  void ReportMoney(const std::string& name, const AnalyticsValues& values) override {
    if (name == "in_app_purchase") ++sold[std::get<std::string>(values.at(0).second)];
  }
  void ReportPurchase(const std::string& name, double revenue, const std::string& currency) override {
    lastRevenue = Format("{0} {1} {2}", name, revenue, currency);
  }
  std::map<std::string, int> sold;
  std::string lastRevenue;
};

class BuyingScreen : public Component {};

class Products : public EventTest {
protected:
  Products() {
    SetService<Analytics>(std::unique_ptr<Analytics>(reports));
    user.purchases.SetEverPurchase();  // so that only goods change the save
    user.campaign.currentStageId = 102;
    EventHeroEvolutionData::remoteData = {
        {.heroId = HeroID::MINA, .timeBegin = DateTime(2024, 5, 10).UnixMilliseconds(), .dayDuration = 10}};
    for (const BaseGameEventData& event : *GameData::staticData.events) Announce(event.id, DateTime(2024, 5, 10));
    Launch();
  }
  ~Products() override {
    EndStandIns();
    ForgetServiceAnswers();
    SetService<Analytics>(nullptr);
  }

  void Launch() {
    UseStandIns(folder / "outside", "ada");
    controller = Object::Create("store").Add<InAppPurchaseController>();
    screen = Object::Create("screen").Add<BuyingScreen>();
    Play(.1);  // the store begins
  }
  void Kill() {
    controller->object.Destroy();
    EndStandIns();
    Crash();
    Launch();
  }
  void Buy(const std::string& product, const std::string& purpose = "") {
    InAppPurchaseController::BuyProductID(product, *screen, [this] { ++told; }, purpose);
  }
  static bool IsUsedUp(const std::string& product) {
    const Catalogue::Entry& entry = Catalogue::Products().at(product);
    return entry.terms.isUsedUp && entry.terms.isUsedUp({product, ""});
  }
  // But for what notes each payment: only goods count.
  static std::string Saved(const char* payments = R"({"paid":null,"owed":null,"countUncopied":null})") {
    std::string text;
    for (const std::string& key : PlayerStore().Keys("data_user_"))
      text += MergeJson(PlayerStore().Text(key), payments);
    return text;
  }

  SalesReports* reports = new SalesReports;
  Ref<InAppPurchaseController> controller;
  Ref<BuyingScreen> screen;
  int told = 0;
};

struct SaleCase {
  const char *name, *answer;
  int taps = 1;
  bool closesScreen = false;
  const char* answerAfterKill = nullptr;
  bool pays = false, staysOpen = false;
};
const SaleCase kSaleCases[]{
    {.name = "Bought", .answer = "ok", .pays = true},
    {.name = "Refused", .answer = "refused"},
    {.name = "NeverAnswered", .answer = "never", .answerAfterKill = "never", .staysOpen = true},
    {.name = "ConfirmedAfterItsScreenHasClosed", .answer = "late 0.3", .closesScreen = true, .pays = true},
    {.name = "ConfirmedAfterAKill", .answer = "never", .answerAfterKill = "ok", .pays = true},
    {.name = "TappedTwice", .answer = "late 0.3", .taps = 2, .pays = true}};

class EveryProduct : public Products, public testing::WithParamInterface<SaleCase> {};
INSTANTIATE_TEST_SUITE_P(, EveryProduct, testing::ValuesIn(kSaleCases), [](auto& row) { return row.param.name; });
}  // namespace

TEST_P(EveryProduct, PaysOnceOrNotAtAll) {
  const SaleCase& sale = GetParam();
  std::vector<std::string> onSale;  // all but the upgrade of a pass that he lacks
  for (const auto& [product, entry] : Catalogue::Products())
    if (!IsUsedUp(product)) onSale.push_back(product);
  ASSERT_EQ(onSale.size() + 1, Catalogue::Products().size());
  Restart();
  Restart();  // a loaded save writes the same text again
  const std::string before = Saved();
  SetServiceAnswer("store.buy", sale.answer);
  for (const std::string& product : onSale)
    for (int tap = 0; tap < sale.taps; ++tap) Buy(product);
  if (sale.closesScreen) screen->object.Destroy();
  if (sale.answerAfterKill) {
    SetServiceAnswer("store.buy", sale.answerAfterKill);
    Kill();
    SetServiceAnswer("store.buy", "ok");
    for (const std::string& product : onSale) Buy(product);  // it is still open
  }
  Play(1);
  EXPECT_EQ(Saved() != before, sale.pays);
  for (const std::string& product : onSale)
    EXPECT_EQ(InAppPurchaseController::IsOpen(product), sale.staysOpen) << product;
  EXPECT_EQ(told, sale.pays && !sale.closesScreen && !sale.answerAfterKill ? int(onSale.size()) : 0);

  SetServiceAnswer("store.buy", "never");
  Kill();
  Play(1);
  for (const std::string& product : onSale) EXPECT_EQ(reports->sold[product], sale.pays) << product;
}

TEST_F(Products, ThatAreUsedUpAreNotChargedForAgain) {
  constexpr int kMostTimes = 10;  // more than any stock
  SetServiceAnswer("store.buy", "never");
  for (const auto& [product, entry] : Catalogue::Products()) {
    if (!entry.terms.isUsedUp) continue;
    for (int time = 0; time < kMostTimes && !IsUsedUp(product); ++time)
      InAppPurchaseController::Pay(product, Format("{0} {1}", product, time));
    if (!IsUsedUp(product)) GoTo(DateTime(2024, 6, 1));  // only the end of its event ends it
    Buy(product);
    EXPECT_FALSE(InAppPurchaseController::IsOpen(product)) << product;
  }
}

TEST_F(Products, OfAnEventThatHasEndedMeanwhileAreForItsNextRun) {
  SetServiceAnswer("store.buy", "ok late 30");
  Buy("com.fellmarch.legion.horn.x4");
  GoTo(DateTime(2024, 5, 21));
  Play(31);
  EXPECT_EQ(told, 0);
  Announce(GameEvent::LEGION_WAR, DateTime(2024, 5, 20));
  Play(1);
  EXPECT_EQ(told, 1);
  EXPECT_EQ(Have(ItemType::EVENT_LEGION_WAR_ITEM), 1 + 4);  // each run begins with one
}

// He has May's. June begins as the server's time comes, and with it the pass that he has bought on another phone.
TEST_F(Products, APassThatComesWithItsMonthIsNoSecondOne) {
  MasterInfo::Forget();
  user.purchases.isPurchasedBattlePass = true;
  user.purchases.claimedBattlePassPay = 1;  // all that he has reached
  user.purchases.Owe({{"there", "com.fellmarch.battle.pass"}});
  const int gems = user.items.gem;
  MasterInfo::SetServerTime(DateTime(2024, 6, 1));
  Play(1);
  EXPECT_TRUE(user.purchases.isPurchasedBattlePass);
  EXPECT_EQ(user.items.gem, gems);
}

// It does so once, though the phone's date was wrong and the same passes go on until their true end.
TEST_F(Products, APassThatEndsPaysWhatItsBuyerHasReached) {
  const auto gemsIn = [](const std::vector<RewardData>& rewards) {
    int gems = 0;
    for (const RewardData& reward : rewards) gems += reward.type == ItemType::GEM ? reward.quantity : 0;
    return gems;
  };
  const auto beginOn = [this](DateTime day) {  // the event's run, too
    GameConfig::Instance()->SetTimeEventStart(GameEvent::BINGO, day);
    GoTo(day);
    user.CheckDataTime();
  };
  const DateTime lastDay(2024, 5, 31), nextMonth(2024, 6, 1);
  const std::vector<BattlePassLevelData>& levels = GameData::staticData.battlePass->levels;
  const MazeBattlePassData& tier = GameData::staticData.maze->battlePasses.at(1);
  const EventCheckInData& firstDay = GetEventData(GameEvent::BINGO).checkinPrizes.at(0);
  beginOn(lastDay);
  user.purchases.PurchaseBattlePass();
  user.purchases.battlePassExp = 15;
  user.purchases.ClaimBattlePassReward(true);  // of level 0
  user.maze.PurchaseBattlePass(false);
  user.items.SetQuantity(ItemType::MAZE_BATTLE_PASS_POINT, tier.points);
  events.PurchaseBattlePass(GameEvent::BINGO);
  int gems = Have(ItemType::GEM) + gemsIn(levels.at(1).paid) + gemsIn(tier.GetPaidRewards()) +
             gemsIn(firstDay.GetPaidRewards());

  beginOn(nextMonth);
  Kill();
  Play(1);
  Kill();
  Play(1);
  EXPECT_EQ(Have(ItemType::GEM), gems);

  beginOn(lastDay);
  EXPECT_TRUE(user.purchases.isPurchasedBattlePass && user.maze.isPurchasedPass);
  user.purchases.battlePassExp = 35;
  gems += gemsIn(levels.at(2).paid) + gemsIn(levels.at(3).paid);
  beginOn(nextMonth);
  Play(1);
  EXPECT_EQ(Have(ItemType::GEM), gems);
}

// He comes back weeks later, and is at home before the server tells of the next run, which begins anew.
TEST_F(Products, OfAnEventsPassThatHasEndedAreForItsNextRun) {
  user.purchases.OweOfPass({{ItemType::EVENT_BINGO_ITEM_PLAY, 4}});
  RemoteConfig::isFetchedData = false;
  Play(1);
  GameConfig::Instance()->SetTimeEventStart(GameEvent::BINGO, DateTime(2024, 6, 10));
  RemoteConfig::isFetchedData = true;
  Play(1);
  user.CheckDataTime();
  EXPECT_EQ(Have(ItemType::EVENT_BINGO_ITEM_PLAY), 3 + 4);  // each run begins with three
}

// He has seen what they held, and goes on with the save of another phone.
TEST_F(Products, ByChanceAreTheSameInEachSaveOfTheirBuyer) {
  const std::string chests = "com.fellmarch.key.chest.deluxe.super.x10", before = user.GetJsonUserData();
  InAppPurchaseController::Pay(chests, "once");
  const auto drawn = ToText(user.heroes.fragments);
  user.ReplaceWithNewData(before);
  user.Load();
  user.purchases.Owe({{"once", chests}});
  Play(1);
  EXPECT_TRUE(user.purchases.IsPaid("once"));
  EXPECT_EQ(ToText(user.heroes.fragments), drawn);
}

// The phone's clock is two weeks slow, and a month begins before the server is heard.
TEST_F(Products, ThatDependOnTheDateStayWithTheStoreUntilItIsKnown) {
  MasterInfo::Forget();
  SetDeviceClock(DateTime(2024, 5, 17));
  const std::string pass = "com.fellmarch.battle.pass", mazePass = "com.fellmarch.maze.pass.basic";
  const std::string member = "com.fellmarch.premium.member.30", ofHero = "com.fellmarch.event.evolution.package.1";
  for (const std::string& product : {pass, mazePass, member, ofHero}) Buy(product);
  Play(1);
  EXPECT_EQ(told, 0);
  GoTo(DateTime(2024, 6, 1));
  Play(1);
  EXPECT_EQ(told, 4);
  EXPECT_TRUE(user.purchases.isPurchasedBattlePass && user.maze.isPurchasedPass);
  EXPECT_EQ(user.profile.timeExpiredPremium.StartOfDay(), DateTime(2024, 7, 1));
}

// As for a redeemed code: there is no purpose, and no event runs.
TEST_F(Products, EachHasAPriceAndGivesSomethingThatIsSaved) {
  Restart();
  for (const auto& [product, entry] : Catalogue::Products()) {
    EXPECT_GT(entry.priceUSD, 0) << product;
    const std::string before = Saved();
    const int vipPoints = user.profile.vipPoints;
    EXPECT_TRUE(InAppPurchaseController::Pay(product, product));
    EXPECT_TRUE(Saved() != before) << product << " gives nothing";
    EXPECT_EQ(user.profile.vipPoints - vipPoints, VipUtils::GetVipPointByPrice(entry.priceUSD)) << product;
  }
}

// Two phones that had not met each bought it. What can be had only once comes as gems the second time: from this one's
// store, which confirms late, as from the other one's save.
TEST_F(Products, BoughtOnTwoPhonesBringSomethingTwice) {
  const auto goods = [] { return Saved(R"({"paid":null,"owed":null,"countUncopied":null,"vipPoints":null})"); };
  for (const auto& [product, entry] : Catalogue::Products()) {
    InAppPurchaseController::Pay(product, product + " here");
    std::string before = goods();
    InAppPurchaseController::Pay(product, product + " here, late");
    EXPECT_TRUE(goods() != before) << product;
    user.purchases.Owe({{product + " there", product}});
    user.Save(true);
    before = goods();
    Play(1);
    if (!user.purchases.IsPaid(product + " there")) continue;  // no run of its event is open
    EXPECT_TRUE(goods() != before) << product << ", owed";
  }
  const std::string noAds = GameData::staticData.removeAds->product;
  const int gems = user.items.gem;
  InAppPurchaseController::Pay(noAds, "from the store");
  EXPECT_EQ(user.items.gem, gems + 1200) << "as the pack of that price";
  user.purchases.Owe({{"on a third one", noAds}});
  Play(1);
  EXPECT_EQ(user.items.gem, gems + 2400);
}

TEST_F(Products, ASecondSubscriptionLeavesTheDaysOfTheFirst) {
  const SubscriptionData& pack = (*GameData::staticData.subscriptions)[0];
  InAppPurchaseController::Pay(pack.product, "one");
  user.purchases.ClaimDailySubscription(pack.id);
  InAppPurchaseController::Pay(pack.product, "two");
  EXPECT_EQ(user.purchases.GetSubscriptionDayClaimed(pack.id), 1);
}

// She has logged out while the store was still at work, and he plays on her phone.
TEST_F(Products, ConfirmedForWhoHasLoggedOutWaitForHer) {
  const std::string product = "com.fellmarch.brakemoor.gem1200";
  const int gems = user.items.gem;
  PlayerStore().Set("FbUserInfo", "{}");  // the save is linked
  NoteCopyOwner("ada");
  SetServiceAnswer("store.buy", "ok late 5");
  Buy(product);
  InAppPurchaseController::LeaveOrders();
  NoteCopyOwner("bo");
  InAppPurchaseController::LeaveOrders();  // nor does it leave with him
  InAppPurchaseController::Paid().Connect(*screen, [](auto&) { ADD_FAILURE() << "his shop celebrates"; });
  Play(6);
  EXPECT_EQ(user.items.gem, gems);
  EXPECT_FALSE(InAppPurchaseController::IsOpen(product)) << "he may buy it himself";
  screen->object.Destroy();
  Kill();
  NoteCopyOwner("ada");
  Play(1);
  EXPECT_EQ(user.items.gem, gems + 1200);
}

// Her account has ended, or she has kept her save without it. Nobody would ever come back for what she has paid for.
TEST_F(Products, ConfirmedForWhoHasLinkedAnotherAccountMeanwhileAreHers) {
  const int gems = user.items.gem;
  PlayerStore().Set("FbUserInfo", "{}");
  NoteCopyOwner("ada");
  SetServiceAnswer("store.buy", "ok late 5");
  Buy("com.fellmarch.brakemoor.gem1200");
  NoteCopyOwner("ada's second");
  Play(6);
  EXPECT_EQ(user.items.gem, gems + 1200);
}

// It was bought on another phone of his, whose save this one has taken the place of. The store tells each phone.
TEST_F(Products, ThatAreOwedAreWhatHeHasChosenThoughTheStoreTellsOfThemToo) {
  const std::string product = "com.fellmarch.selective.consumable";
  const std::vector<RewardData> chosen{{ItemType::TICKET_SPIN_GOLDEN, 6}, {ItemType::TIME_MACHINE_12, 3}};
  Service<Marketplace>().Buy(product, [&](bool) {
    const std::string transaction = Service<Marketplace>().Confirmed().at(0).transaction;
    user.purchases.Owe({{.transaction = transaction, .product = product, .purpose = ToText(chosen)}});
  });
  Play(1);
  for (const RewardData& reward : chosen) EXPECT_EQ(Have(reward.type), reward.quantity);
  EXPECT_EQ(user.purchases.paid.size(), 1u);
  EXPECT_TRUE(Service<Marketplace>().Confirmed().empty());
}

TEST_F(Products, HaveTheStoresPriceOrTheTables) {
  const std::string keys = "com.fellmarch.brakemoor.royale.gemstone.key.x5";
  EXPECT_EQ(InAppPurchaseController::PriceText(keys), "$5.99");
  EXPECT_EQ(InAppPurchaseController::OldPriceText(keys, 0.5f), "12 USD");
  Buy(keys);
  Play(0.1);
  EXPECT_EQ(reports->lastRevenue, "af_purchase 4 USD");  // 5.99 x 0.7

  SetServiceAnswer("store.start", "never");
  EXPECT_EQ(InAppPurchaseController::PriceText(keys), "5.99$");
  Buy(keys);
  Play(0.1);
  EXPECT_EQ(told, 1);
}

TEST_F(Products, ASilentStoreHoldsThePlayerOnlyForTheTimeOfTheWait) {
  UIManager& screens = Object::Instantiate("ui/ui_manager").Get<UIManager>();
  SetServiceAnswer("store.buy", "refused late 23");
  Buy("com.fellmarch.gold.1m");
  Play(21.4);
  EXPECT_TRUE(screens.CanBack()) << "the wait takes the key";
  Play(0.2);
  EXPECT_FALSE(screens.CanBack());
  screens.ShowWaiting(true);
  Play(2);
  EXPECT_TRUE(screens.CanBack()) << "the late answer doesn't end another wait";
}

TEST_F(Products, WhatTheBuyerHasPickedOutlivesAKill) {
  const SelectivePackageData& package =
      *GameData::staticData.selectivePackages->GetData(OfferPackageID::SELECTIVE_HEROES);
  const std::vector<RewardData> options = package.GetOptionalRewards();
  SetServiceAnswer("store.buy", "never");
  Buy(package.product, ToText(std::vector{options.at(3), options.at(5)}));
  Buy(package.product, ToText(std::vector{options.at(0), options.at(1)}));
  SetServiceAnswer("store.buy", "ok");
  Kill();
  Play(1);
  for (const auto& [option, fragments] : {std::pair{3, 30}, {5, 30}, {0, 0}})
    EXPECT_EQ(user.heroes.GetQuantityFragmentHave(options.at(option).heroFragmentDetail->id), fragments);
}

TEST_F(Products, OnePurposeMayBeDamaged) {
  const SelectivePackageData& package =
      *GameData::staticData.selectivePackages->GetData(OfferPackageID::SELECTIVE_HEROES);
  const std::vector<RewardData> options = package.GetOptionalRewards();
  const HeroID picked = options.at(3).heroFragmentDetail->id;
  for (const char* damage : {"[", "\"type\"", "\"heroFragmentDetail\""}) {
    const int before = user.heroes.GetQuantityFragmentHave(picked);
    SetServiceAnswer("store.buy", "never");
    Buy(package.product, ToText(std::vector{options.at(3), options.at(5)}));
    std::string purpose = PlayerStore().Text("purchase_for_" + package.product);
    purpose.at(purpose.find(damage) + std::string_view(damage).size() / 2) ^= 1;
    PlayerStore().Set("purchase_for_" + package.product, purpose);
    SetServiceAnswer("store.buy", "ok");
    Kill();
    Play(1);
    EXPECT_EQ(user.heroes.GetQuantityFragmentHave(picked) - before, 30) << purpose;
    user.purchases.purchasedOffers.Remove(package.packageId);
  }
}

TEST_F(Products, BoughtBeforeMidnightLeaveTheNewDaysForSale) {
  const std::string daily = "com.fellmarch.brakemoor.package.daily2",
                    scrolls = "com.fellmarch.event.evolution.scroll.1";
  const std::string weekly = GameData::staticData.offerPackages->GetData(OfferPackageID::WEEKLY_10)->product;
  const auto bought = [&] {
    return std::tuple(user.purchases.GetPurchasedTimes(OfferPackageID::DAILY_2),
                      user.events.evolution.GetData(HeroID::MINA)->shopClaimed.ValueOr(2, 0),
                      user.purchases.GetPurchasedTimes(OfferPackageID::WEEKLY_10));
  };
  const auto buyOn = [&](DateTime day, DateTime confirmed) {
    GoTo(day);
    SetServiceAnswer("store.buy", "never");
    for (const std::string& product : {daily, scrolls, weekly}) Buy(product);
    GoTo(confirmed);
    SetServiceAnswer("store.buy", "ok");
    Kill();
    Play(1);
  };
  buyOn(DateTime(2024, 5, 15), DateTime(2024, 5, 16));
  EXPECT_EQ(bought(), std::tuple(0, 0, 1)) << "the week goes on";
  buyOn(DateTime(2024, 5, 16), DateTime(2024, 5, 16));
  EXPECT_EQ(bought(), std::tuple(1, 1, 2));
  buyOn(DateTime(2024, 5, 17), DateTime(2024, 5, 20));
  EXPECT_EQ(bought(), std::tuple(0, 0, 0));
}

TEST_F(Products, ALateTimesThreeMultipliesTheChestThatItWasBoughtFor) {
  MasterInfo::Forget();
  DateTime now(2024, 5, 15);
  user.campaign.canReceiveAfkRewards = true;
  const auto wait = [&](int hours) { SetDeviceClock(now = now + TimeSpan::OfHours(hours)); };
  for (const bool isEmptiedMeanwhile : {false, true}) {
    SCOPED_TRACE(isEmptiedMeanwhile);
    user.campaign.ResetAfkTime();
    wait(1);
    const IdleChest chest = IdleChest::Current();
    const std::int64_t gold = user.items.gold, inChest = chest.rewards.at(1).quantity;
    ASSERT_GT(inChest, 0);
    SetServiceAnswer("store.buy", "never");
    Buy("com.fellmarch.idle.rewards.x3", ToText(chest));
    if (isEmptiedMeanwhile) user.campaign.ClaimIdleRewards(1);
    user.Save(true);
    wait(8);
    SetServiceAnswer("store.buy", "ok");
    Kill();
    Play(1);
    EXPECT_EQ(user.items.gold - gold, 3 * inChest);
    EXPECT_NEAR(user.campaign.GetAfkTimeInSeconds(), 8 * 3600, 5) << "the next chest is untouched";
  }
}
