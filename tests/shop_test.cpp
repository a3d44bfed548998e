#include <map>

#include "core/ui/ui_manager.h"
#include "data/goods/level_investment.h"
#include "data/goods/selective_package.h"
#include "data/goods/token_shop.h"
#include "data/items/chest_utils.h"
#include "data/items/item_utils.h"
#include "player_fixture.h"
#include "purchases/in_app_purchase_controller.h"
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
    std::map<std::string, const ChestLot*> lotOf;
    for (const ChestLot& lot : lots)
      for (const RewardData& prize : lot.prizes) lotOf[ToText(prize)] = &lot;
    std::map<const ChestLot*, float> drawn;
    for (const RewardData& reward : ChestUtils::GetRandomRewards(chest, kChests))
      if (reward.type != ItemType::GOLD && reward.type != ItemType::TOKEN_LEVEL_UP)
        drawn[lotOf.at(ToText(reward))] += 1.f / kChests;
    float all = 0;
    for (const ChestLot& lot : lots) {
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
    ASSERT_EQ(plan.GetReady(), &milestone);
    user.purchases.ClaimLevelInvestmentRewards(milestone.level);
  }
  EXPECT_FALSE(plan.IsNotifyReady());
}

TEST_F(Shop, TokensBuyAFewOfEachUntilTheStockComesAnew) {
  for (const TokenShopData& shop : *GameData::staticData.tokenShops) {
    for (const ItemShopData& item : shop.GetShopItems()) {
      EXPECT_GT(item.price, 0);
      for (int i = 0; i < item.limit; ++i) {
        EXPECT_FALSE(shop.IsSoldOut(item)) << NameOf(shop.shop) << " " << ToText(item);
        shop.CountPurchase(item);
      }
      EXPECT_TRUE(shop.IsSoldOut(item));
    }
    user.purchases.RefreshNewWeek();
    EXPECT_EQ(shop.IsSoldOut(shop.shopData.front()), shop.shop == TokenShop::MAZE) << "its stock comes each month";
  }
}
