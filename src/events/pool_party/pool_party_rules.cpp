/*
 * Decides what a ball of the pool party pays and keeps the books on tickets, lottery numbers and
 * missions. A play runs in two halves: Draw spends the flower and saves that a ball is owed, and
 * PayBall later rolls the prize, pays it and clears that debt. Tickets and lottery numbers won
 * this way wait in the player's record until a claim method turns them into rewards. Each claim
 * checks its condition first and writes the claim down before the reward goes out, because
 * GiveEventRewards ends with the save that must hold both.
 */
#include "events/pool_party/pool_party_rules.h"

#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/game_event.h"
#include "core/ids/items.h"
#include "data/records/item_utils.h"
#include "data/records/user_event_data.h"
#include "data/roll_table.h"
#include "data/user_data.h"
#include "events/shared/event_goods.h"
#include "events/shared/lottery.h"

namespace {
const EventDefinition<EventPoolPartyData> kPoolPartyDefinition("tables/events/pool_party");
const EventRunKind<UserEventPoolParty> kPoolPartyRun("poolParty");

// The three tickets stand first and in the order of PoolPartyTicketType, because PrizeOf compares
// with TICKET_B and casts the value straight to a grade.
enum class BallResult { TICKET_S, TICKET_A, TICKET_B, SMALL_PACK, LARGE_PACK };
constexpr RollRow<BallResult> kBlueBall[]{{.2f, BallResult::TICKET_B}, {1, BallResult::SMALL_PACK}};
constexpr RollRow<BallResult> kYellowBall[]{
    {.2f, BallResult::TICKET_A}, {.5f, BallResult::TICKET_B}, {1, BallResult::LARGE_PACK}};
constexpr RollRow<BallResult> kRedBall[]{
    {.25f, BallResult::TICKET_S}, {.7f, BallResult::TICKET_A}, {1, BallResult::TICKET_B}};
constexpr float kLotteryChance = .6f;  // of a rainbow ball
constexpr int kMostMisses = 3;         // after more in a row the next one can't miss
constexpr std::size_t kNumbersBeforeTheBest = 6;

struct BallResource {
  ItemType type;
  int small, large;
};
constexpr BallResource kBallResources[]{{ItemType::GEM, 30, 100},
                                        {ItemType::GOLD, 30'000, 100'000},
                                        {ItemType::TOKEN_LEVEL_UP, 50, 150},
                                        {ItemType::ARTIFACT_DUST, 5, 20}};

PoolBallPrize PrizeOf(BallResult result) {
  if (result <= BallResult::TICKET_B) return {{{ItemOf(PoolPartyTicketType(result)), 1}}};
  const BallResource& pack = kBallResources[chance.Index(int(std::size(kBallResources)))];
  return {{{pack.type, result == BallResult::LARGE_PACK ? pack.large : pack.small}}};
}

void AppendBalls(std::vector<PoolBallType>& balls, PoolBallType type, int count) {
  // A count below zero becomes zero here, since as a size_t it would turn into a huge number.
  // BallsToFill can pass one: five red balls held against a maximum of four gives -1.
  balls.insert(balls.end(), std::size_t(std::max(count, 0)), type);
}
}  // namespace

// Needs the S, A and B ticket items to have neighbouring ids in that order. TicketOf in the
// player's record does the reverse.
ItemType ItemOf(PoolPartyTicketType ticket) { return ItemType(int(ItemType::EVENT_POOL_PARTY_TICKET_S) + int(ticket)); }

std::vector<PrizeData> EventPoolPartyData::GetPoolTicketPrizes() const {
  std::vector<PrizeData> all;
  for (const TicketPrizeData& grade : ticketPrizes) all.insert(all.end(), grade.prizes.begin(), grade.prizes.end());
  return all;
}

PoolPartyRules::PoolPartyRules()
    : data(GetEventData<EventPoolPartyData>(GameEvent::POOL_PARTY)), run(User().events.Of<UserEventPoolParty>()) {}

// ---- a play
void PoolPartyRules::Draw() {
  ItemUtils::Consume(ItemType::EVENT_POOL_PARTY_ITEM, 1, "play_event_pool_party");
  run.totalDraws += 1;
  // Saved along with the spent flower, so a game closed before the ball is paid still knows of it
  // at its next start.
  run.isBallOwed = true;
  User().Save(true);
}

PoolBallPrize PoolPartyRules::GetBallReward(PoolBallType type) {
  const float roll = chance.Unit();
  switch (type) {
    case PoolBallType::Blue: return PrizeOf(RollTable(kBlueBall, roll));
    case PoolBallType::Yellow: return PrizeOf(RollTable(kYellowBall, roll));
    case PoolBallType::Red: return PrizeOf(RollTable(kRedBall, roll));
    case PoolBallType::Rainbow:
      // A roll above .6 misses, as does a lottery with nothing left, but just while the count is 0
      // to 3. With the count at 4 this test fails whatever the roll, and the branch below tries
      // for a number.
      if (run.countMissLottery <= kMostMisses && (GetRemainingLotteryPrizes() == 0 || roll > kLotteryChance)) {
        ++run.countMissLottery;
      } else if (const int number = RandomLotteryNumber()) {
        return {.lotteryNumber = number};
      }
      return PrizeOf(BallResult::TICKET_S);  // also when the lottery has no number left
  }
  return {};
}

PoolBallPrize PoolPartyRules::PayBall(PoolBallType type) {
  PoolBallPrize prize = GetBallReward(type);
  prize.rewards = ItemUtils::Receive(prize.rewards, "event_pool_party");
  if (prize.lotteryNumber > 0) {
    run.claimedLotteryPrizes[prize.lotteryNumber] = false;
    run.countMissLottery = 0;
  }
  run.isBallOwed = false;
  run.MarkChanged();
  return prize;
}

std::vector<PoolBallType> PoolPartyRules::BallsToFill(const std::vector<PoolBallType>& remaining) {
  constexpr int MAX_BALL_BLUE = 15, MAX_BALL_YELLOW = 10, MAX_BALL_RED = 4, MAX_BALL_RAINBOW = 1;
  if (remaining.size() >= EventPoolPartyData::MAX_BALL) return {};
  const auto held = [&](PoolBallType type) { return int(std::ranges::count(remaining, type)); };
  const int blue = MAX_BALL_BLUE - held(PoolBallType::Blue), yellow = MAX_BALL_YELLOW - held(PoolBallType::Yellow),
            red = MAX_BALL_RED - held(PoolBallType::Red), rainbow = MAX_BALL_RAINBOW - held(PoolBallType::Rainbow);
  std::vector<PoolBallType> balls;
  AppendBalls(balls, PoolBallType::Blue, blue);
  AppendBalls(balls, PoolBallType::Yellow, yellow);
  AppendBalls(balls, PoolBallType::Red, red);
  // Shuffled before the rainbow ball is added, which keeps that one last in the list.
  chance.Shuffle(balls);
  AppendBalls(balls, PoolBallType::Rainbow, rainbow);
  DebugCustom::LogFormat("[Fill] Blue={0}, Yellow={1}, Red={2}, Rainbow={3}", blue, yellow, red, rainbow);
  return balls;
}

// ---- prizes for tickets
int PoolPartyRules::StockOfTicketPrize(int index) const {
  return std::max(data.GetPoolTicketPrizes().at(std::size_t(index)).limit - run.claimedTicketPrizes.ValueOr(index, 0),
                  0);
}

bool PoolPartyRules::CanTakeTicketPrize(int index) const {
  // The stock comes first because its at() throws on a place outside the table, and the second
  // half indexes without a check.
  return StockOfTicketPrize(index) > 0 &&
         run.GetTicketHave(data.GetPoolTicketPrizes()[std::size_t(index)].ticketType) > 0;
}

void PoolPartyRules::ClaimTicketPrize(int index) {
  if (!CanTakeTicketPrize(index)) return;
  // A copy, since the list is a temporary that is gone after this statement.
  const PrizeData prize = data.GetPoolTicketPrizes()[std::size_t(index)];
  run.ConsumeTickets(prize.ticketType, 1);
  ++run.claimedTicketPrizes[index];
  GiveEventRewards({prize.reward}, "");
}

// ---- the lottery
int PoolPartyRules::RandomLotteryNumber() const {
  std::vector<int> numbers;
  for (const LotteryPrizeData& prize : data.lotteryPrizes) numbers.push_back(prize.number);
  return DrawLotteryNumber(numbers, run.claimedLotteryPrizes,
                           {{0, kNumbersBeforeTheBest}, {1, kNumbersBeforeTheBest}, {2, kNumbersBeforeTheBest}});
}

int PoolPartyRules::GetRemainingLotteryPrizes() const {
  // Subtracting the waiting numbers leaves the collected ones, so a drawn but uncollected prize
  // still counts as remaining: 20 prizes with 5 drawn, 2 of them waiting, give 17. The draw may
  // thus find nothing while this is above zero.
  const int claimed = int(run.claimedLotteryPrizes.size()) - CountReadyNumbers(run.claimedLotteryPrizes);
  return std::max(int(data.lotteryPrizes.size()) - claimed, 0);
}

RewardState PoolPartyRules::StateOf(const LotteryPrizeData& prize) const {
  return StateOfNumber(run.claimedLotteryPrizes, prize.number);
}

void PoolPartyRules::ClaimLotteryPrize(const LotteryPrizeData& prize) {
  if (StateOf(prize) != RewardState::READY) return;
  run.claimedLotteryPrizes[prize.number] = true;
  GiveEventRewards({prize.reward}, "event_pool_party_lottery_prize");
}

bool PoolPartyRules::IsLotteryPrizeWaiting() const { return CountReadyNumbers(run.claimedLotteryPrizes) > 0; }

bool PoolPartyRules::HasTickets() const {
  return std::ranges::any_of(run.tickets, [](const auto& held) { return held.second > 0; });
}

// ---- missions
RewardState PoolPartyRules::StateOf(const PoolPartyMissionPrize& mission) const {
  return StateOfReward(std::ranges::count(run.claimedMissions, mission.require) > 0, run.totalDraws >= mission.require);
}

bool PoolPartyRules::IsAnyMissionReady() const {
  return std::ranges::any_of(data.missionPrizes, [&](auto& mission) { return StateOf(mission) == RewardState::READY; });
}

bool PoolPartyRules::ClaimMissionPrize(const PoolPartyMissionPrize& mission, int ballsInPool) {
  if (StateOf(mission) != RewardState::READY) return true;
  // 33 balls and a mission of 2 red and 1 rainbow make 36, over 35, so the claim is refused with
  // the record untouched; from 32 it would just fit.
  if (ballsInPool + mission.redBalls + mission.rainbowBalls > EventPoolPartyData::MAX_BALL_IN_POOL) return false;
  std::vector<RewardData> rewards;
  if (mission.itemBonus > 0) rewards.push_back({ItemType::EVENT_POOL_PARTY_ITEM, mission.itemBonus});
  if (!mission.bonusRewards.empty()) rewards.push_back(mission.bonusRewards.front());
  std::vector<PoolBallType> balls;
  AppendBalls(balls, PoolBallType::Red, mission.redBalls);
  AppendBalls(balls, PoolBallType::Rainbow, mission.rainbowBalls);

  run.claimedMissions.push_back(mission.require);
  PostEvent(EventID::SummerPoolAddedBall, balls);  // before the save, which then has them
  GiveEventRewards(rewards, "event_pool_party_mission");
  return true;
}
