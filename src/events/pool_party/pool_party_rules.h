// The pool party: a flower takes one ball out of the machine, and its colour decides between a prize ticket, a pack of
// things and a lottery number. What gives something here also saves, so that a screen only has to show it.
#pragma once
#include "core/ids/game_event.h"
#include "data/events/game_event_data.h"
#include "data/reward_state.h"
#include "events/pool_party/user_event_pool_party.h"

struct PrizeData {
  PoolPartyTicketType ticketType = PoolPartyTicketType::S;  // it costs one of these
  int limit = 0;                                            // in one run
  RewardData reward;
  FIELDS(ticketType, limit, reward)
};

struct TicketPrizeData {
  PoolPartyTicketType ticketType = PoolPartyTicketType::S;
  std::vector<PrizeData> prizes;
  FIELDS(ticketType, prizes)
};

struct LotteryPrizeData {
  int number = 0, tier = 0;
  RewardData reward;
  FIELDS(number, tier, reward)
};

struct PoolPartyMissionPrize {
  int require = 0;    // plays; saves know the mission by it
  int itemBonus = 1;  // flowers
  int redBalls = 0, rainbowBalls = 0;
  std::vector<RewardData> bonusRewards;  // only the first counts
  FIELDS(require, itemBonus, redBalls, rainbowBalls, bonusRewards)
};

struct EventPoolPartyData : BaseGameEventData {
  static constexpr int MAX_BALL = 30;          // a fill stops here
  static constexpr int MAX_BALL_IN_POOL = 35;  // ... and missions here

  std::vector<TicketPrizeData> ticketPrizes;    // saves know a prize by its place among all of them
  std::vector<LotteryPrizeData> lotteryPrizes;  // the best three first: they are held back
  std::vector<PoolPartyMissionPrize> missionPrizes;
  FIELDS_OF(BaseGameEventData, ticketPrizes, lotteryPrizes, missionPrizes)

  std::vector<PrizeData> GetPoolTicketPrizes() const;
};

struct PoolBallPrize {  // one or the other
  std::vector<RewardData> rewards;
  int lotteryNumber = 0;
};

ItemType ItemOf(PoolPartyTicketType ticket);

class PoolPartyRules {
public:
  PoolPartyRules();
  const EventPoolPartyData& data;
  UserEventPoolParty& run;

  // ---- a play. Its ball comes seconds after its flower was spent; until then the record owes it.
  void Draw();
  PoolBallPrize GetBallReward(PoolBallType type);  // gives nothing, but counts a miss of the lottery
  PoolBallPrize PayBall(PoolBallType type);        // the machine saves, together with its balls
  static std::vector<PoolBallType> BallsToFill(const std::vector<PoolBallType>& remaining);

  // ---- prizes
  int StockOfTicketPrize(int index) const;
  bool CanTakeTicketPrize(int index) const;
  void ClaimTicketPrize(int index);

  int RandomLotteryNumber() const;  // 0: none can be drawn
  int GetRemainingLotteryPrizes() const;
  RewardState StateOf(const LotteryPrizeData& prize) const;
  void ClaimLotteryPrize(const LotteryPrizeData& prize);
  bool IsLotteryPrizeWaiting() const;
  bool HasTickets() const;
  bool IsAnyPrizeWaiting() const { return IsLotteryPrizeWaiting() || HasTickets(); }

  RewardState StateOf(const PoolPartyMissionPrize& mission) const;
  bool ClaimMissionPrize(const PoolPartyMissionPrize& mission, int ballsInPool);  // false: its balls would not fit
  bool IsAnyMissionReady() const;
};
