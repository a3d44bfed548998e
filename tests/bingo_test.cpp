#include <map>
#include <set>

#include "core/ids/items.h"
#include "engine/base/device_clock.h"
#include "event_fixture.h"
#include "events/bingo/bingo_rules.h"

namespace {
class Bingo : public EventTest {
protected:
  Bingo() {
    Announce(GameEvent::BINGO, DateTime(2024, 5, 15));
    rules.ValidateBoard();
  }
  void OpenCards(const std::vector<int>& cards) {
    for (const int card : cards) run.blocks.at(card).isOpened = true;
  }
  void OpenRows(int rows) {
    for (int card = 0; card < rows * 5; ++card) OpenCards({card});
  }
  BingoRules rules;
  UserEventBingo& run = events.Of<UserEventBingo>();
};
}  // namespace

TEST_F(Bingo, EightPlaysTurnSixteenCardsAndPayTheirTokens) {
  std::map<int, int> cards;
  for (const auto& [index, block] : run.blocks) ++cards[block.tokens];
  EXPECT_EQ(cards, (std::map<int, int>{{10, 12}, {20, 8}, {50, 4}, {200, 1}}));

  run.items = 8;
  for (int card = 0; card < 25; ++card) rules.Play(card);  // open ones, and all after the eighth play, do nothing
  Crash();
  int opened = 0, tokens = 0;
  for (const auto& [index, block] : run.blocks) {
    opened += block.isOpened;
    tokens += block.isOpened ? block.tokens : 0;
  }
  EXPECT_EQ(opened, 16);
  EXPECT_EQ(run.tokens, tokens);
  EXPECT_EQ(run.items, 0);
  EXPECT_EQ(run.turns, 0);
  EXPECT_TRUE(rules.IsBoardResetable());
}

TEST_F(Bingo, ANewBoardIsSavedBeforeAnythingIsPlayed) {
  run.blocks.clear();
  Restart();
  rules.ValidateBoard();
  PassDeviceTime(TimeSpan::OfSeconds(2));
  user.Save(false);
  Crash();
  EXPECT_EQ(run.blocks.size(), 25u);
}

TEST_F(Bingo, TheLastCardIsTurnedAlone) {
  for (int card = 0; card < 24; ++card) OpenCards({card});
  EXPECT_EQ(rules.Play(24), std::vector{24});
  EXPECT_EQ(run.tokens, run.blocks.at(24).tokens);
  EXPECT_EQ(run.turns, 7);
}

TEST_F(Bingo, RowsColumnsAndDiagonalsAreLinesAndFourEndTheBoard) {
  OpenCards({0, 6, 18, 24, 4, 8, 16, 20});
  EXPECT_TRUE(rules.GetCompletedLines().empty());
  OpenCards({12});
  EXPECT_EQ(rules.GetCompletedLines(), (std::vector{10, 11}));
  OpenCards({15, 17, 19});
  EXPECT_FALSE(rules.IsBoardResetable());
  OpenCards({1, 11, 21});
  EXPECT_EQ(rules.GetCompletedLines(), (std::vector{3, 6, 10, 11}));
  EXPECT_TRUE(rules.IsBoardResetable());
}

TEST_F(Bingo, EachExtraIsTakenOnceABoardAndAReplayForgetsNone) {
  const int gems = Have(ItemType::GEM), gemsOfFirst = rules.data.extraRewards.at(0).reward.quantity;
  rules.ClaimExtraReward(0);
  OpenRows(3);
  EXPECT_EQ(rules.Replay(), 0) << "turns are left";
  rules.ClaimExtraReward(0);
  rules.ClaimExtraReward(0);
  EXPECT_EQ(Have(ItemType::GEM) - gems, gemsOfFirst);

  run.turns = 0;
  const int number = rules.Replay();
  EXPECT_EQ(run.claimedLotteryRewards.at(number), false);
  EXPECT_EQ(run.lotteryFragments, rules.data.extraRewards.at(1).reward.quantity);
  EXPECT_EQ(Have(ItemType::GEM) - gems, gemsOfFirst);
  EXPECT_EQ(run.turns, 8);
  OpenRows(1);
  EXPECT_EQ(rules.StateOfExtra(0), RewardState::READY);
}

TEST_F(Bingo, ThreeLinesPayAPlayWhenAllNumbersAreOut) {
  for (const EventLotteryPrizeData& prize : rules.data.lotteryPrizes) run.claimedLotteryRewards[prize.number];
  OpenRows(3);
  const int plays = run.items;
  for (int tap = 0; tap < 2; ++tap) EXPECT_EQ(rules.ClaimExtraReward(2), 0);
  EXPECT_EQ(run.items, plays + 1);
}

TEST_F(Bingo, TheBestNumbersWaitForOthers) {
  const std::vector<EventLotteryPrizeData>& prizes = rules.data.lotteryPrizes;
  const std::set<int> kBestThatCanCome[]{{}, {}, {1}, {1, 2}, {0, 1, 2}};  // by the numbers received
  for (std::size_t received = 0; const std::set<int>& expected : kBestThatCanCome) {
    std::set<int> best;
    for (int draw = 0; draw < 200; ++draw) {
      const int number = rules.RandomLotteryNumber();
      EXPECT_FALSE(run.claimedLotteryRewards.Has(number));
      const auto position = std::ranges::find(prizes, number, &EventLotteryPrizeData::number) - prizes.begin();
      if (position < 3) best.insert(int(position));
    }
    EXPECT_EQ(best, expected) << received;
    run.claimedLotteryRewards[prizes.at(3 + received).number] = received % 2;
    ++received;
  }
  for (const EventLotteryPrizeData& prize : prizes) run.claimedLotteryRewards[prize.number];
  EXPECT_EQ(rules.RandomLotteryNumber(), 0);
}

TEST_F(Bingo, PrizesCostTheirPriceAndEndAtTheirLimit) {
  const EventTokenPrizeData gold{.id = 99, .requirements = 40, .limit = 2, .reward = {ItemType::GOLD, 7}};
  const EventLotteryPrizeData gems{.number = 99, .fragments = 10, .rewards = {ItemType::GEM, 5}};
  const int goldBefore = Have(ItemType::GOLD), gemsBefore = Have(ItemType::GEM);
  for (const int income : {39, 1, 200, 0}) {
    run.tokens += income;
    rules.ExchangeToken(gold);
  }
  EXPECT_EQ(run.tokens, 160);
  EXPECT_EQ(Have(ItemType::GOLD) - goldBefore, 14);

  for (const int income : {9, 1, 10}) {
    run.lotteryFragments += income;
    rules.ClaimLotteryPrize(gems);  // its number never came
    rules.Buy(gems);
  }
  EXPECT_EQ(run.lotteryFragments, 10);
  EXPECT_EQ(Have(ItemType::GEM) - gemsBefore, 5);
}

TEST_F(Bingo, WhoNeverPaysDrawsNumbersAndAffordsTheDearestPrize) {
  CollectTheFreeItemsOf(GameEvent::BINGO);
  for (int card = 0; run.items > 0; ++card) {  // row by row, without much thought
    rules.Play(card);
    if (!rules.IsBoardResetable()) continue;
    rules.Replay();
    card = -1;
  }
  EXPECT_GT(rules.GetReadyLotteryTickets(), 0);
  for (const EventTokenPrizeData& prize : rules.data.tokenPrizes) EXPECT_GE(run.tokens, prize.requirements);
}
