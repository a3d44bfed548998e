#include <set>

#include "core/ids/items.h"
#include "core/ui/ui_manager.h"
#include "event_fixture.h"
#include "events/pool_party/pool_machine.h"
#include "events/pool_party/pool_party_rules.h"

namespace {
class PoolParty : public EventTest {
protected:
  PoolParty() { Announce(GameEvent::POOL_PARTY, DateTime(2024, 5, 15)); }
  ~PoolParty() override { ResetEngine(); }  // a machine saves its balls as it goes, so it goes before the store

  static PoolMachine& SavedMachine() {
    if (!UIManager::Instance()) Object::Instantiate("ui/ui_manager");
    PoolMachine& machine = Object::Instantiate("cells/pool_machine").Get<PoolMachine>();
    machine.LoadProgression();
    return machine;
  }
  PoolMachine& MachineWith(int blueBalls) {
    run.boardProgression.clear();
    for (int i = 0; i < blueBalls; ++i) {
      const int row = i / 5, column = i % 5;
      run.boardProgression.push_back({0, float(column - 2) * .8f, float(row) * .7f - 2});
    }
    return SavedMachine();
  }

  PoolPartyRules rules;
  UserEventPoolParty& run = events.Of<UserEventPoolParty>();
};
}  // namespace

TEST_F(PoolParty, AFillTopsUpEachColourAndTheRainbowComesLast) {
  const std::vector<PoolBallType> all = PoolPartyRules::BallsToFill({});
  EXPECT_EQ(all.size(), 30u);
  EXPECT_EQ(all.back(), PoolBallType::Rainbow);
  EXPECT_FALSE(std::ranges::is_sorted(all));
  EXPECT_TRUE(PoolPartyRules::BallsToFill(std::vector(30, PoolBallType::Red)).empty());

  const std::vector<PoolBallType> more = PoolPartyRules::BallsToFill(std::vector(6, PoolBallType::Red));
  for (const auto& [type, count] :
       {std::pair{PoolBallType::Blue, 15}, {PoolBallType::Yellow, 10}, {PoolBallType::Red, 0}})
    EXPECT_EQ(std::ranges::count(more, type), count);
}

TEST_F(PoolParty, RainbowBallsMissAtMostFourTimesInARowAndAlwaysPay) {
  const std::vector<LotteryPrizeData>& prizes = rules.data.lotteryPrizes;
  for (std::size_t held = 0; held < prizes.size(); ++held) {
    run.countMissLottery = 4;
    const int number = rules.PayBall(PoolBallType::Rainbow).lotteryNumber;
    EXPECT_EQ(run.claimedLotteryPrizes.size(), held + 1);
    EXPECT_EQ(run.countMissLottery, 0);
    const auto position = std::ranges::find(prizes, number, &LotteryPrizeData::number) - prizes.begin();
    EXPECT_TRUE(held >= 6 || position >= 3) << held;
  }
  for (int ball = 0; ball < 12; ++ball) rules.PayBall(PoolBallType::Rainbow);
  EXPECT_EQ(Have(ItemType::EVENT_POOL_PARTY_TICKET_S), 12) << "no number is left";
}

TEST_F(PoolParty, AMissionWaitsUntilItsBallsFit) {
  const PoolPartyMissionPrize mission{.require = 3, .itemBonus = 4, .redBalls = 2, .rainbowBalls = 1};
  run.totalDraws = 3;
  EXPECT_FALSE(rules.ClaimMissionPrize(mission, 33));
  EXPECT_EQ(rules.StateOf(mission), RewardState::READY);

  MachineWith(32);
  EXPECT_TRUE(rules.ClaimMissionPrize(mission, 32));
  rules.ClaimMissionPrize(mission, 0);
  Crash();  // while they drop
  EXPECT_EQ(run.items, 2 + 4);
  EXPECT_EQ(run.boardProgression.size(), 35u);
  EXPECT_EQ(run.boardProgression.back().type, int(PoolBallType::Rainbow));
}

TEST_F(PoolParty, ATicketBuysOnePrizeOfItsGradeWhileThereIsStock) {
  const PrizeData prize = rules.data.GetPoolTicketPrizes().at(0);
  ASSERT_EQ(prize.ticketType, PoolPartyTicketType::S);
  run.ReceiveTickets(PoolPartyTicketType::A, 9);
  EXPECT_FALSE(rules.CanTakeTicketPrize(0));
  run.ReceiveTickets(PoolPartyTicketType::S, prize.limit + 2);
  for (int tap = 0; tap <= prize.limit; ++tap) rules.ClaimTicketPrize(0);
  EXPECT_EQ(Have(ItemType::EVENT_POOL_PARTY_TICKET_S), 2);
  EXPECT_EQ(rules.StockOfTicketPrize(0), 0);
}

TEST_F(PoolParty, APlayTakesItsBallAfterTheShakingAndKeepsTheOthersInTheGlass) {
  for (const auto& [balls, seconds] : {std::pair{2, 0.}, {5, 6.6}, {6, 5.6}, {35, 5.6}}) {
    SCOPED_TRACE(balls);
    PoolMachine& machine = MachineWith(balls);
    machine.Play();
    if (seconds > 0) {
      Play(seconds - .1);
      EXPECT_EQ(int(machine.GetRemainingBalls().size()), balls);
    }
    Play(.2);
    EXPECT_EQ(int(run.boardProgression.size()), balls - 1);
    for (const PoolBallData& ball : run.boardProgression) EXPECT_LT(Vec2(ball.posX, ball.posY).Length(), 3);
    EXPECT_TRUE(machine.IsAnimating());
    Play(1);
    EXPECT_FALSE(machine.IsAnimating());
    machine.object.Destroy();
  }
}

TEST_F(PoolParty, AKilledPlayBringsTheSameBallHoweverOftenItIsKilled) {
  run.totalDraws = 7;
  std::set<std::size_t> given;
  for (int kill = 0; kill < 5; ++kill) {
    MachineWith(0).object.Destroy();
    for (int i = 0; i < 20; ++i) run.boardProgression.push_back({0, 0, float(i) / 10 - 1});
    PoolMachine& machine = SavedMachine();
    machine.GiveOwedBall();
    std::size_t ball = 0;
    while (ball < run.boardProgression.size() && run.boardProgression[ball].posY < float(ball) / 10 - .95f) ++ball;
    given.insert(ball);
    EXPECT_EQ(run.boardProgression.size(), 19u);
    machine.object.Destroy();
  }
  EXPECT_EQ(given.size(), 1u);
}

TEST_F(PoolParty, AStrayBallComesBack) {
  run.boardProgression = {{0, 0, -9}};
  PoolMachine& machine = SavedMachine();
  Play(2);
  machine.object.Hide();
  EXPECT_NEAR(run.boardProgression.at(0).posY, -2.85, .15);
}

TEST_F(PoolParty, TheMachineRestsAfterAPlayWithoutBallsAndAfterItWasHidden) {
  PoolMachine& empty = MachineWith(0);
  empty.Play();
  EXPECT_FALSE(empty.IsAnimating());
  empty.FillPool();
  Play(.5);
  empty.object.Hide();
  Frames(1);
  EXPECT_FALSE(empty.IsAnimating());
  EXPECT_EQ(run.boardProgression.size(), 30u);
}

TEST_F(PoolParty, WhoNeverPaysCompletesMostMissions) {
  CollectTheFreeItemsOf(GameEvent::POOL_PARTY);
  while (run.items > 0) {
    rules.Draw();
    for (const PoolPartyMissionPrize& mission : rules.data.missionPrizes) rules.ClaimMissionPrize(mission, 0);
  }
  EXPECT_GT(run.claimedMissions.size(), rules.data.missionPrizes.size() / 2);
}
