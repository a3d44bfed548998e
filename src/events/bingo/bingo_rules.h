// Bingo: 25 cards hide tokens. A play turns the chosen card and another; whole lines bring extras, one of which draws a
// lottery number. What gives something here also saves, so that a screen only has to show it.
#pragma once
#include "data/events/game_event_data.h"
#include "data/reward_state.h"
#include "events/bingo/user_event_bingo.h"

struct EventTokenPrizeData {
  int id = 0;
  int requirements = 0;  // tokens
  int limit = 0;         // in one run
  RewardData reward;
  FIELDS(id, requirements, limit, reward)
};

struct EventLotteryPrizeData {
  int number = 0;
  int fragments = 0;  // buy it without its number; 0: nothing does
  int tier = 0;
  RewardData rewards;
  FIELDS(number, fragments, tier, rewards)
};

struct EventBingoExtraData {
  int requirements = 0;  // lines
  RewardData reward;
  bool specialReward = false;  // draws a lottery number instead, or pays a play when all are out
  FIELDS(requirements, reward, specialReward)
};

struct EventBingoData : BaseGameEventData {
  static constexpr int ROWS = 5, COLUMNS = 5, TOTAL_BLOCKS = ROWS * COLUMNS, MAX_TURNS_PER_BOARD = 8, MAX_BINGO = 4;

  std::vector<EventTokenPrizeData> tokenPrizes;
  std::vector<EventLotteryPrizeData> lotteryPrizes;  // the best three first: they are held back
  std::vector<EventBingoExtraData> extraRewards;
  FIELDS_OF(BaseGameEventData, tokenPrizes, lotteryPrizes, extraRewards)

  static std::vector<int> GenerateTokens();  // of one board, unshuffled
};

class BingoRules {
public:
  BingoRules();
  const EventBingoData& data;
  UserEventBingo& run;

  // ---- the board. Lines 0 to 4 are its rows, 5 to 9 its columns, 10 and 11 its diagonals.
  bool ValidateBoard();              // makes one when there is none, and says so
  std::vector<int> Play(int index);  // the cards that it has turned; none without a play item or for an open card
  std::vector<int> GetCompletedLines() const;
  bool IsBoardResetable() const;

  // These two return the last lottery number that they have drawn, or 0.
  int Replay();  // takes the extras that are ready, and deals a new board
  int ClaimExtraReward(int index);
  RewardState StateOfExtra(int index) const;

  // ---- prizes
  int ExchangesLeft(const EventTokenPrizeData& prize) const;
  RewardState StateOf(const EventTokenPrizeData& prize) const;
  void ExchangeToken(const EventTokenPrizeData& prize);

  int RandomLotteryNumber() const;  // 0: none can be drawn
  int GetReadyLotteryTickets() const;
  RewardState StateOf(const EventLotteryPrizeData& prize) const;
  void ClaimLotteryPrize(const EventLotteryPrizeData& prize);
  bool CanBuy(const EventLotteryPrizeData& prize) const;
  void Buy(const EventLotteryPrizeData& prize);

private:
  void ResetBoard();
  bool IsLineCompleted(int line) const;
  int TakeExtras(const std::vector<int>& indexes, const char* trackingPosition);
  void Give(const EventLotteryPrizeData& prize);
};
