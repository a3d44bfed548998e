// Which offers stand where, and whether each is worth what it says.
#include <cmath>
#include <map>
#include <set>

#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "data/events/hero_evolution_data.h"
#include "data/goods/chest_product.h"
#include "data/records/login_8_days.h"
#include "data/records/package_data.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_item_data.h"
#include "data/records/user_purchase_data.h"
#include "data/rules/chest_utils.h"
#include "data/rules/offer_lists.h"
#include "data/units/static_unit_data.h"
#include "engine/platform/store.h"
#include "player_fixture.h"
#include "purchases/in_app_purchase_controller.h"
#include "shop/offers/offer_card.h"

namespace {
class Offers : public PlayerTest {
protected:
  Offers() { user.campaign.currentStageId = 335; }

  static std::string Ids(const OfferList& list) {
    std::string ids;
    for (const OfferPackageData* offer : list) ids += Format(ids.empty() ? "{0}" : " {0}", int(offer->id));
    return ids;
  }
};

// What the game takes for one elsewhere, in gems: in shops, for chests, for another try.
float GemsFor(const RewardData& reward) {
  using enum ItemType;
  static const std::map<ItemType, float> prices{{GEM, 1},
                                                {VIP_POINT, 0},
                                                {GOLD_MULTIPLY_BY_IDLE, 12},
                                                {TOKEN_MULTIPLY_BY_IDLE, 20},
                                                {TICKET_SPIN, 40},
                                                {TICKET_SPIN_GOLDEN, 120},
                                                {TICKET_ARENA, 100},
                                                {TIME_MACHINE_2, 60},
                                                {TIME_MACHINE_6, 160},
                                                {TIME_MACHINE_12, 300},
                                                {KEY_DELUXE_CHEST, 300},
                                                {KEY_ROYALE_GEMSTONE_CHEST, 240},
                                                {GEMSTONE_BAG_LOW_GRADE, 110},
                                                {EVOLUTION_STONE_RANDOM, 20},  // four times as many are won as needed
                                                {EVOLUTION_STONE_FIRE, 25},
                                                {EVOLUTION_STONE_THUNDER, 25},
                                                {EVOLUTION_STONE_WATER, 25},
                                                {SUMMON_SCROLL_LIMITED, 150},
                                                {SIGNATURE_ITEM_MEMORY_CARD, 300},
                                                {TURRET_FRAGMENTS, 30}};
  const auto& units = *GameData::staticData.units;
  const auto isRare = [&](HeroID hero) { return units.GetHeroData(hero)->tier == Tier::R; };
  const auto ofGrade = [](int set) { return 100 * std::pow(3.0f, float(set / 10 - 2)); };  // from uncommon on
  switch (reward.type) {
    case OUTFIT: return 0;  // nothing else sells one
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
float ValueOf(const std::vector<RewardData>& rewards, float priceUSD) {
  float gems = 0;
  for (const RewardData& reward : rewards) gems += float(reward.quantity) * GemsFor(reward);
  return gems / (priceUSD * 120);
}

float ValuePromised(float value, float sale) { return value > 0 ? value : 1 / (1 - sale); }

void ExpectValue(const auto& offer, float promised) {
  const float value = ValueOf(offer.rewards, offer.priceUSD);
  EXPECT_TRUE(value >= promised && value < promised + 0.6f)
      << offer.product << " promises " << promised << " and gives " << value;
}
}  // namespace

TEST_F(Offers, OfTheDayStandFreeFirstThenLabelledThenByValueAndBoughtOnesLast) {
  EXPECT_EQ(Ids(ListOffers(OfferPackageType::DAILY)), "101 106 107 102 103 104 105 108 109 110");
  user.purchases.PurchasePackage(OfferPackageID::DAILY_1);
  user.purchases.PurchasePackage(OfferPackageID::DAILY_6);
  EXPECT_EQ(Ids(ListOffers(OfferPackageType::DAILY)), "101 107 102 103 104 105 108 109 110 106");
}

TEST_F(Offers, OfTheWeekStandAsInTheTableButInTheirWindowWeekendAndCheapestFirst) {
  user.purchases.PurchasePackage(OfferPackageID::WEEKLY_12);
  EXPECT_EQ(Ids(ListOffers(OfferPackageType::WEEKLY)), "206 207 208 209 210 211 220 221 222");
  EXPECT_EQ(Ids(ListWeeklyBundles()), "206 207 209 210 211 208");
  GoTo(DateTime(2024, 5, 18));  // Saturday
  user.purchases.PurchasePackage(OfferPackageID::WEEKLY_SPECIAL_1);
  EXPECT_TRUE(Ids(ListWeeklyBundles()).starts_with("221 222 206 207")) << Ids(ListWeeklyBundles());
}

TEST_F(Offers, WithHoursAreHotDealsFromTheBeginningOfTheirSaleUntilTheirHoursAreOver) {
  GoTo(DateTime(2024, 5, 15));
  user.campaign.currentStageId = 112;
  user.purchases.offerExpiredDates.clear();
  EXPECT_EQ(Ids(ListHotDeals()), "1 50 602 600 601");
  Restart();
  EXPECT_EQ(Ids(ListHotDeals()), "25 1 50 602 600 601");
  user.purchases.PurchasePackage(OfferPackageID::TERM_STARTER_PACK);
  GoTo(DateTime(2024, 5, 17) + TimeSpan::OfMinutes(1));
  EXPECT_EQ(Ids(ListHotDeals()), "50 602 600 601");
}

TEST_F(Offers, AreWorthAsMuchAsTheyPromiseAndHardlyMore) {
  for (const OfferPackageData& offer : *GameData::staticData.offerPackages)
    if (!offer.isFree) ExpectValue(offer, ValuePromised(offer.valueMultiply, offer.salePercent));
  for (const BundleCampaignData& bundle : *GameData::staticData.campaignBundles)
    ExpectValue(bundle, bundle.valueMultiply);
  for (const EventPackageData& package : *GameData::staticData.eventPackages)
    ExpectValue(package, ValuePromised(package.percentBonus, package.percentSale));
  for (const PackageSaleData& step : *GameData::staticData.packageSteps) ExpectValue(step, step.valueMultiply);
}

TEST_F(Offers, OfAHeroWhomThePlayerHasPromiseNothing) {
  const OfferPackageData& team = *GameData::staticData.offerPackages->Find(OfferPackageID::TERM_OLD_SCHOOL_TEAM);
  EXPECT_EQ(SaleOf(team).badge.text, "400% value");
  user.heroes.ReceiveHero(HeroID::KAREN, Quality::COMMON, 1);
  EXPECT_EQ(SaleOf(team).badge.text, "") << "she comes as a few fragments";
}

TEST_F(Offers, OfAnEventClaimNoMoreOnTopThanTheyHold) {
  const auto onTop = [](int quantity, int gemsForOne, float priceUSD) {
    constexpr float kGemsPerDollar = 100;
    return float(quantity * gemsForOne) / (priceUSD * kGemsPerDollar) - 1;
  };
  for (const BaseGameEventData& event : *GameData::staticData.events) {
    int gemsForOne = 0;
    for (const EventShopItemData& item : event.shopItems) {
      if (item.itemReceive == 1) gemsForOne = std::max(gemsForOne, item.priceGems);
      if (item.priceUsd > 0) EXPECT_LE(item.bonus, onTop(item.itemReceive, gemsForOne, item.priceUsd)) << item.product;
    }
  }
  const auto& scrolls = GameData::staticData.eventEvolutionData->scrollOffers;
  for (const EventEvolutionScrollOffer& offer : scrolls)
    if (offer.priceUsd > 0)
      EXPECT_LE(offer.valueBonus, onTop(offer.quantityReceive, scrolls[0].priceGems, offer.priceUsd)) << offer.product;
}

TEST_F(Offers, HaveAProductOfTheirOwnAndPayItsVipPoints) {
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

TEST_F(Offers, ADearerOneOfAKindIsNeverTheWorseBuy) {
  std::map<std::string, std::map<float, float>> kinds;  // what a dollar brings, by price
  const StaticGameData& tables = GameData::staticData;
  const auto add = [&](const std::string& kind, int quantity, float priceUSD) {
    if (priceUSD > 0) kinds[kind][priceUSD] = float(quantity) / std::ceil(priceUSD);
  };
  for (const MoneyPackData& pack : *tables.moneyPacks) add(NameOf(pack.type), pack.quantity, pack.priceUSD);
  for (const ItemProductData& item : *tables.itemProducts)
    add(NameOf(item.rewards[0].type), item.rewards[0].quantity, item.priceUSD);
  for (const ChestProductData& chests : *tables.chestProducts) add(NameOf(chests.chest), chests.times, chests.priceUSD);
  for (const BaseGameEventData& event : *tables.events) {
    for (const EventShopItemData& item : event.shopItems) add(event.name, item.itemReceive, item.priceUsd);
    for (const EventCurrencyPack& pack : event.currency.packs) add(event.name, pack.quantity, pack.priceUsd);
  }
  for (const EventEvolutionScrollOffer& offer : tables.eventEvolutionData->scrollOffers)
    add("scrolls", offer.quantityReceive, offer.priceUsd);
  for (const EventHeroEvolutionRequirementData& step : tables.eventEvolutionData->requirements)
    kinds["evolution"][step.priceUsd] = ValueOf(step.GetPaidRewards(HeroID::MINA), step.priceUsd);
  for (const PackageSaleData& step : *tables.packageSteps)
    kinds["steps"][step.priceUSD] = ValueOf(step.rewards, step.priceUSD);
  for (const PremiumPlanData& plan : *tables.premiumPlans)
    kinds["premium"][plan.priceUSD] = float(plan.days) / std::ceil(plan.priceUSD);
  for (const SubscriptionData& pack : *tables.subscriptions)
    kinds["subscriptions"][pack.priceUSD] =
        ValueOf(pack.rewards, pack.priceUSD) + 30 * ValueOf(pack.dailyRewards, pack.priceUSD);
  for (const auto& [kind, byPrice] : kinds) {
    float before = 0;
    for (const auto& [price, worth] : byPrice) EXPECT_GE(worth, std::exchange(before, worth)) << kind << " " << price;
  }
}

TEST_F(Offers, AChestForMoneyIsNoWorseBuyThanItsLikeForGems) {
  const auto worth = [](ChestDetailType chest) {
    float gems = 0;
    for (const ChestLot& lot : ChestUtils::GetLots(chest))
      for (const RewardData& prize : lot.prizes) gems += lot.share / float(lot.prizes.size()) * GemsFor(prize);
    return gems;
  };
  EXPECT_NEAR(worth(ChestDetailType::GEARS_BY_GEM), 300, 60) << "about its price";
  EXPECT_GE(worth(ChestDetailType::GEARS) / (2.99f * 120), worth(ChestDetailType::GEARS_BY_GEM) / 300);
  EXPECT_GE(worth(ChestDetailType::GEMSTONE_ROYALE) / (1.99f * 120), worth(ChestDetailType::GEMSTONE_RARE) / 200);
}

TEST_F(Offers, AStepThatIsConfirmedAfterItsDaysPaysAndLeavesTheNewOnesWhole) {
  const PackageSaleData& step = (*GameData::staticData.packageSteps)[0];
  const int gems = user.items.gem;
  PlayerStore().Set("purchase_for_" + step.product, "1000");
  user.purchases.timeBeginPackageStep = 2000;
  EXPECT_TRUE(InAppPurchaseController::Pay(step.product, "late"));
  EXPECT_GT(user.items.gem, gems);
  EXPECT_EQ(user.purchases.GetPackageSalePurchaseTimes(step.id), 0);
}

TEST_F(Offers, TheBattlePassHasARewardOnEachSideOfEachLevel) {
  const BattlePassData& pass = *GameData::staticData.battlePass;
  ASSERT_EQ(pass.levels.size(), 31u);
  for (const BattlePassLevelData& level : pass.levels) EXPECT_FALSE(level.free.empty() || level.paid.empty());
}

TEST_F(Offers, TheEightDaysKeepWhatTheirScreenPromises) {
  const std::vector<Login8DayData>& days = GameData::staticData.login8Days->listData;
  ASSERT_EQ(days.size(), 8u);
  EXPECT_EQ(days.back().freeReward.heroDetail->id, HeroID::MINA);
  std::string tiers;
  for (const Login8DayData& day : days) {
    tiers += NameOf(day.GetRewards(true).at(1).heroFragmentDetail->tierRandom) + " ";
    EXPECT_EQ(ToText(day.GetRewards(false).at(1)), ToText(RewardData(ItemType::KEY_DELUXE_CHEST, 5)));
  }
  EXPECT_EQ(tiers, "R SR R R SR R R R ");
}
