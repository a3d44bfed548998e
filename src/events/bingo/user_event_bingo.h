// A board of 25 cards with tokens behind them. Whole lines bring more.
#pragma once
#include "core/ids/game_event.h"
#include "core/ids/items.h"
#include "data/records/user_event_base.h"

struct BingoBlockData {
  int index = 0, tokens = 0;
  bool isOpened = false;
  FIELDS(index, tokens, isOpened)
};

class UserEventBingo : public UserEventOf<UserEventBingo, GameEvent::BINGO> {
public:
  static constexpr int STARTING_ITEMS = 3;
  ProtectedInt items = STARTING_ITEMS;  // to open cards with
  ProtectedInt tokens, lotteryFragments;
  ProtectedInt turns = 8;                       // left on this board
  std::vector<int> claimedBingoExtra;           // by index, on this board
  OrderedMap<int, int> claimedTokenRewards;     // times by prize
  OrderedMap<int, bool> claimedLotteryRewards;  // by number; false: drawn, and its prize waits
  OrderedMap<int, BingoBlockData> blocks;       // by place
  FIELDS_OF(UserEventOf, items, tokens, lotteryFragments, turns, claimedBingoExtra, claimedTokenRewards,
            claimedLotteryRewards, blocks)

private:
  void Reset() override {
    UserEventOf::Reset();
    shopItems.clear();
  }
  ProtectedInt* CounterOf(ItemType type) override {
    switch (type) {
      case ItemType::EVENT_BINGO_ITEM_PLAY: return &items;
      case ItemType::EVENT_BINGO_TOKEN_EXCHANGE_REWARD: return &tokens;
      case ItemType::EVENT_BINGO_LOTTERY_FRAGMENT: return &lotteryFragments;
      default: return nullptr;
    }
  }
};
