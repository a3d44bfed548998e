/*
 * Checks what a player gets for chests, purchases and shop tokens, and how the screens show it.
 * Tests of rules call the records and ChestUtils directly and compare what the player then holds
 * or what the record answers. Tests of screens instantiate content, hand it rewards and let time
 * run with Play before they look at its parts. OpenUI is called after ui/ui_manager has been
 * instantiated, while an offer's card stands alone.
 */
#include <map>

#include "core/ids/gears.h"
#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "core/ui/ui_manager.h"
#include "data/records/item_utils.h"
#include "data/records/level_investment.h"
#include "data/records/selective_package.h"
#include "data/records/token_shop.h"
#include "data/records/user_gear_data.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_profile_data.h"
#include "data/records/user_purchase_data.h"
#include "data/rules/chest_utils.h"
#include "player_fixture.h"
#include "purchases/in_app_purchase_controller.h"
#include "shop/chests/card_summon.h"
#include "shop/offers/sale_card.h"
#include "views/cells/cell_reward.h"
#include "views/opened_chests.h"

namespace {
class Shop : public PlayerTest {};
}  // namespace

TEST_F(Shop, AChestGivesWhatItsListPromises) {
  constexpr int kChests = 4'000;
  user.profile.isOpenedTutorialChest = true;
  for (const auto& [number, name] : NamesOf(ChestDetailType()).All()) {
    const ChestDetailType chest{number};
    const std::vector<ChestLot> lots = ChestUtils::GetLots(chest);
    // Finds the lot of a drawn reward by the reward's text. A prize listed in two lots would count
    // for the later one. The pointers stay good because lots doesn't change.
    std::map<std::string, const ChestLot*> lotOf;
    for (const ChestLot& lot : lots)
      for (const RewardData& prize : lot.prizes) lotOf[ToText(prize)] = &lot;
    std::map<const ChestLot*, float> drawn;
    // Each counted reward adds 1/4,000, so a lot drawn 400 times reaches 0.1. Apart from the two
    // types left out, at() throws on a reward that no lot lists.
    for (const RewardData& reward : ChestUtils::GetRandomRewards(chest, kChests))
      if (reward.type != ItemType::GOLD && reward.type != ItemType::TOKEN_LEVEL_UP)
        drawn[lotOf.at(ToText(reward))] += 1.f / kChests;
    float all = 0;
    for (const ChestLot& lot : lots) {
      // By luck alone a share of one half strays by about 0.008 in 4,000 independent draws, so
      // 0.03 leaves nearly four times that. A lot never drawn reads as 0.
      EXPECT_NEAR(drawn[&lot], lot.share, 0.03) << name << ": " << lot.name;
      all += lot.share;
    }
    EXPECT_NEAR(all, 1, 0.0001) << name;
  }
}

TEST_F(Shop, ChestsForMoneyAreOpenedOnceWhateverTheScreenDoes) {
  const auto held = [this] {
    int gears = 0;
    for (const auto& [gear, count] : user.gears.unequipGears) gears += count;
    return gears;
  };
  const int before = held();
  EXPECT_TRUE(InAppPurchaseController::Pay("com.fellmarch.key.chest.gear.x10", "one"));
  // The same product with the same second argument: it must report success again, yet add neither
  // gears nor points.
  EXPECT_TRUE(InAppPurchaseController::Pay("com.fellmarch.key.chest.gear.x10", "one"));
  EXPECT_EQ(held(), before + 10);
  EXPECT_EQ(user.profile.vipPoints, 1580);
}

TEST_F(Shop, AChestsThingsComeOneByOneAndThenItsButtons) {
  Object::Instantiate("ui/ui_manager");
  const struct {
    const char* screen;
    ChestDetailType chest;
    bool isOpenedAgain;
  } cases[]{{UIKey::OPEN_GEMSTONE, ChestDetailType::GEMSTONE_RARE, true},
            {UIKey::OPEN_CHEST, ChestDetailType::DELUXE, true},
            {UIKey::OPEN_CHEST, ChestDetailType::DELUXE_SUPER, false}};
  for (const auto& [key, chest, isOpenedAgain] : cases) {
    const OpenedChests opened{chest, 10, Shorten(ChestUtils::GetRandomRewards(chest, 10))};
    OpenUI<OpenedChestsScreen>(key, [&](OpenedChestsScreen& screen) { screen.Open(opened); });
    // Ten entries make 0.5 + 1.5 + 0.5 = 2.5 seconds. The close button must still be hidden then
    // and be there a second later.
    Play(0.5 + 0.15 * double(opened.rewards.size()) + 0.5);  // the chest's own trembling comes on top
    OpenedChestsScreen& screen = *FindShown<OpenedChestsScreen>();
    EXPECT_FALSE(screen.object.Part("btClose").Shown()) << key;
    Play(1);
    EXPECT_TRUE(screen.object.Part("btClose").Shown()) << key;
    EXPECT_EQ(screen.object.Part("btOpenAgain").Shown(), isOpenedAgain) << key;
    screen.Back();
    Play(1);
  }
}

TEST_F(Shop, TheInvestmentPaysLevelAfterLevel) {
  const LevelInvestmentData& plan = *GameData::staticData.levelInvestment;
  user.profile.exp = 1'000'000'000;
  EXPECT_FALSE(plan.IsNotifyReady()) << "it isn't bought";
  EXPECT_TRUE(InAppPurchaseController::Pay(plan.product, "one"));
  for (const LevelInvestmentMilestone& milestone : plan.levels) {
    // Compares addresses: GetReady must point at the first unclaimed element of plan.levels, and
    // each claim moves it on by one.
    ASSERT_EQ(plan.GetReady(), &milestone);
    user.purchases.ClaimLevelInvestmentRewards(milestone.level);
  }
  EXPECT_FALSE(plan.IsNotifyReady());
  // The last level still has a next one, ten higher, but a level beyond it gets 0. If the last
  // were 50, then 50 would give 60 and 51 would give 0.
  EXPECT_EQ(plan.GetNextLevel(plan.levels.back().level), plan.levels.back().level + 10);
  EXPECT_EQ(plan.GetNextLevel(plan.levels.back().level + 1), 0);
}

TEST_F(Shop, TokensBuyAFewOfEachUntilTheStockComesAnew) {
  for (const TokenShopData& shop : *GameData::staticData.tokenShops) {
    for (const ItemShopData& item : shop.GetShopItems()) {
      EXPECT_GT(item.price, 0);
      for (int i = 0; i < shop.GetLimit(item); ++i) {
        EXPECT_FALSE(shop.IsSoldOut(item)) << NameOf(shop.shop) << " " << ToText(item);
        shop.CountPurchase(item);
      }
      EXPECT_TRUE(shop.IsSoldOut(item));
    }
    user.purchases.RefreshNewWeek();
    // A new week empties the counts of the other shops, while the maze still remembers its
    // purchases.
    EXPECT_EQ(shop.IsSoldOut(shop.shopData.front()), shop.shop == TokenShop::MAZE) << "its stock comes each month";
  }
}

TEST_F(Shop, ATokenShopLimitsHeroesAndGearsInItsOwnWay) {
  // Unequal limits show which one a shop goes by: 3 is the week's, 5 the month's, and 1 is neither
  // but a cap of the shop's own.
  const ItemShopData hero{
      .receiveData = RewardData(RewardHeroFragmentDetail{HeroID::MINA}, 30), .limitByWeek = 3, .limitByMonth = 5},
      gear{.receiveData = RewardData(RewardGearDetail{GearID::RARE_1_HEAD}), .limitByWeek = 3, .limitByMonth = 5},
      item{.receiveData = {ItemType::KEY_DELUXE_CHEST, 1}, .limitByWeek = 3, .limitByMonth = 5};
  const struct {
    TokenShop shop;
    int ofHero, ofGear, ofItem;
  } cases[]{{TokenShop::ARENA, 1, 1, 3},
            {TokenShop::DUNGEON, 1, 3, 3},
            {TokenShop::GUILD, 3, 3, 3},
            {TokenShop::MAZE, 5, 5, 5}};
  for (const auto& [kind, ofHero, ofGear, ofItem] : cases) {
    const TokenShopData& shop = *GameData::staticData.tokenShops->GetData(kind);
    EXPECT_EQ(shop.GetLimit(hero), ofHero) << NameOf(kind);
    EXPECT_EQ(shop.GetLimit(gear), ofGear) << NameOf(kind);
    EXPECT_EQ(shop.GetLimit(item), ofItem) << NameOf(kind);
    for (const ItemShopData& sold : shop.GetShopItems()) EXPECT_EQ(sold.priceType, shop.token) << NameOf(kind);
  }
}

TEST_F(Shop, CardsFlyOverTheirPlacesBeforeTheyDropIntoThem) {
  Object::Instantiate("ui/ui_manager");
  const OpenedChests opened{ChestDetailType::DELUXE, 10, ChestUtils::GetRandomRewards(ChestDetailType::DELUXE, 10)};
  std::vector<Vec2> places;
  std::vector<float> highest(10, -10'000);
  std::vector<CardSummon*> cards;
  OpenUI<OpenedChestsScreen>(UIKey::SUMMON_CARD, [&](OpenedChestsScreen& screen) {
    cards = screen.object.FindBelow<CardSummon>();
    // The places are read before Open, while the cards still rest in them.
    for (const CardSummon* card : cards) places.push_back(card->object.position);
    screen.Open(opened);
  });
  // These are 2.5 seconds frame by frame, since one long step would show only where the cards end
  // and miss their peak.
  for (int frame = 0; frame < 150; ++frame) {
    Play(1. / 60);
    for (std::size_t i = 0; i < cards.size(); ++i) highest[i] = std::max(highest[i], cards[i]->object.position.y);
  }
  ASSERT_EQ(cards.size(), 10u);
  for (std::size_t i = 0; i < cards.size(); ++i) {
    EXPECT_GT(highest[i], places[i].y + 100) << i;
    EXPECT_EQ(cards[i]->object.position, places[i]) << i;
  }
}

TEST_F(Shop, AnOfferShowsFragmentsInsteadOfAHeroWhoIsThere) {
  SaleCard& card = Object::Instantiate("cells/sale").Get<SaleCard>();
  const auto shown = [&](int bought) {
    card.Show({.rewards = {RewardData(RewardHeroDetail{HeroID::MAREK, Quality::COMMON, 1})}, .bought = bought});
    const RewardData reward = card.object.FindBelow<CellReward>().at(0)->Reward();
    return std::pair(reward.type, reward.quantity);
  };
  EXPECT_EQ(shown(0), std::pair(ItemType::HERO, 1));
  User().heroes.ReceiveHero(HeroID::MAREK, Quality::COMMON, 1);
  // He is owned by now, so the card offers 5 fragments in his stead, but with a purchase counted
  // it goes on showing the hero.
  EXPECT_EQ(shown(0), std::pair(ItemType::HERO_FRAGMENTS, 5));
  EXPECT_EQ(shown(1), std::pair(ItemType::HERO, 1)) << "what he has bought was the hero";

  card.Show({.rewards = {RewardData(RewardHeroDetail{HeroID::MAREK, Quality::COMMON, 1}),
                         RewardData(RewardHeroFragmentDetail{HeroID::MAREK}, 25)}});
  // The owned hero turns into 5 fragments, which join the 25 of the same hero: 5 + 25 = 30.
  EXPECT_EQ(card.object.FindBelow<CellReward>().at(0)->Reward().quantity, 30) << "all of his in one cell";
}

TEST_F(Shop, MoreThanFiveRewardsOfAnOfferScroll) {
  SaleCard& card = Object::Instantiate("cells/sale").Get<SaleCard>();
  std::vector<RewardData> rewards;
  for (int count = 1; count <= 7; ++count) {
    // A different hero each time, because fragments of one hero would share a cell and the row
    // would never grow.
    rewards.push_back(RewardData(RewardHeroFragmentDetail{HeroID(count)}, 5));
    card.Show({.rewards = rewards});
    Play(0.1);
    EXPECT_EQ(card.object.Part("rewards").Get<Scroll>().Most() > 0, count > 5) << count;
  }
}
