#include <set>

#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_purchase_data.h"
#include "event_fixture.h"
#include "events/shared/event_goods.h"
#include "events/treasure_hunt/treasure_hunt_rules.h"

namespace {
class TreasureHunt : public EventTest {
protected:
  TreasureHunt() { Announce(GameEvent::TREASURE_HUNT_6X6, DateTime(2024, 5, 15)); }
  int OpeningsUntilUltimate() {
    rules.SetUpBoard();
    int square = 0;
    while (!rules.IsGotUltimateReward() && rules.OpenBlock(square)) ++square;
    return square;
  }
  std::set<int> PossibleUltimates() {
    std::set<int> drawn;
    for (int i = 0; i < 300; ++i) drawn.insert(rules.GetRandomUltimateRewardIndex());
    return drawn;
  }
  TreasureHuntRules rules;
};
}  // namespace

TEST_F(TreasureHunt, ABoardHidesEachRewardOnceAndASquareIsPaidOnce) {
  EXPECT_EQ(int(rules.run.items), 10);
  EXPECT_FALSE(rules.OpenBlock(0)) << "there is no board yet";
  rules.SetUpBoard();
  rules.run.items = 37 * rules.data.medalOpen;
  for (int square = 0; square < 36; ++square) EXPECT_TRUE(rules.OpenBlock(square));
  for (const int square : {0, 36, -1}) EXPECT_FALSE(rules.OpenBlock(square));
  Crash();
  std::set<int> found;
  for (const auto& [square, index] : TreasureHuntRules().run.claimedRewards) found.insert(index);
  EXPECT_EQ(found.size(), 36u);
  EXPECT_EQ(Have(ItemType::EVENT_TREASURE_HUNT_MEDAL), rules.data.medalOpen);
}

TEST_F(TreasureHunt, RandomFragmentsTellWhoseTheyAreAsLongAsTheBoardLasts) {
  rules.SetUpBoard();
  rules.run.items = 36 * rules.data.medalOpen;
  for (int square = 0; square < 36; ++square) rules.OpenBlock(square);
  Crash();
  int fragments = 0;
  for (int square = 0; square < 36; ++square) {
    const RewardData found = *TreasureHuntRules().FoundAt(square);
    if (!found.heroFragmentDetail) continue;
    ++fragments;
    EXPECT_NE(found.heroFragmentDetail->id, HeroID::NONE);
  }
  EXPECT_GT(fragments, 0);
}

TEST_F(TreasureHunt, TheUltimateWaitsForTheThirteenthOpeningOrAPayersSeventh) {
  for (const auto& [isPayer, earliest] : {std::pair{false, 13}, {true, 7}}) {
    user.purchases.isEverPurchased = isPayer;
    rules.run.ResetBoard();
    const auto canCome = [this] {
      for (int i = 0; i < 400; ++i)
        if (rules.GetRandomRewardIndex() == 35) return true;
      return false;
    };
    int opened = 0;
    for (; opened < 35 && !canCome(); ++opened) rules.run.claimedRewards[opened] = opened;
    EXPECT_EQ(opened + 1, earliest);
  }
}

TEST_F(TreasureHunt, AResetIsFreeOnlyAfterTheUltimateWhoseStockItKeeps) {
  rules.SetUpBoard();
  rules.run.items = rules.data.medalReset - 1;
  EXPECT_FALSE(rules.ResetBoard());
  rules.run.items = rules.data.medalReset;
  EXPECT_TRUE(rules.ResetBoard());
  EXPECT_EQ(int(rules.run.items), 0);

  rules.run.items = 36 * rules.data.medalOpen;
  OpeningsUntilUltimate();
  const int ultimate = rules.run.ultimateRewardIndex;
  rules.run.items = 0;
  EXPECT_TRUE(rules.ResetBoard());
  EXPECT_EQ(rules.GetRemainingStock(ultimate), rules.data.GetLimit(ultimate) - 1);
}

TEST_F(TreasureHunt, UltimatesComeByStageAndStockAndTheLastWhenNoneIsLeft) {
  user.campaign.currentStageId = 700;
  EXPECT_EQ(PossibleUltimates(), (std::set{0, 2, 3, 4, 5, 8, 9}));
  for (const int index : PossibleUltimates()) {
    EXPECT_FALSE(IsPrizeHidden(rules.data.ultimateRewards.at(std::size_t(index))));
    rules.run.ultimateClaimed[index] = rules.data.GetLimit(index);
  }
  EXPECT_EQ(PossibleUltimates(), (std::set{int(rules.data.ultimateRewards.size()) - 1}));
  user.campaign.currentStageId = 701;
  EXPECT_EQ(PossibleUltimates(), (std::set{1, 6, 7}));
}

TEST_F(TreasureHunt, AnUltimateThatTheTableLacksCostsNothing) {
  rules.run.ultimateRewardIndex = 99;
  for (int square = 0; square < 35; ++square) rules.run.claimedRewards[square] = square;
  EXPECT_FALSE(rules.OpenBlock(35));
  EXPECT_EQ(int(rules.run.items), 10);
}

TEST_F(TreasureHunt, ARunWithoutMoneyFindsTwoUltimates) {
  CollectTheFreeItemsOf(GameEvent::TREASURE_HUNT_6X6);
  for (int board = 0; board < 2; ++board) {
    OpeningsUntilUltimate();
    EXPECT_TRUE(rules.IsGotUltimateReward());
    rules.ResetBoard();
  }
}
