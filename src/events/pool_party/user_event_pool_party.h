// A machine full of balls. Each ball pays a ticket, a pack of things or a lottery number.
#pragma once
#include "core/ids/game_event.h"
#include "core/ids/items.h"
#include "data/records/user_event_base.h"

ENUM(PoolBallType, Blue, Yellow, Red, Rainbow)
ENUM(PoolPartyTicketType, S, A, B)  // what the balls pay

// Saves have a ticket's grade as its number. Its name is understood too.
template <>
struct KeyRules<PoolPartyTicketType> {
  static PoolPartyTicketType Read(const std::string& text);
  static std::string Write(PoolPartyTicketType grade) { return KeyRules<int>::Write(int(grade)); }
};

struct PoolBallData {
  int type = 0;
  float posX = 0, posY = 0, rotZ = 0;  // in the machine; degrees
  FIELDS(type, posX, posY, rotZ)
};

class UserEventPoolParty : public UserEventOf<UserEventPoolParty, GameEvent::POOL_PARTY> {
public:
  int GetTicketHave(PoolPartyTicketType type) const;
  void ReceiveTickets(PoolPartyTicketType type, int quantity);
  void ConsumeTickets(PoolPartyTicketType type, int quantity);
  int GetQuantityHave(ItemType type) override;  // tickets, too
  void Add(ItemType type, int quantity) override;

  static constexpr int STARTING_ITEMS = 2;
  ProtectedInt items = STARTING_ITEMS;  // flowers
  ProtectedInt totalDraws;
  int countMissLottery = 0;  // in a row
  OrderedMap<PoolPartyTicketType, int> tickets;
  OrderedMap<int, int> claimedTicketPrizes;    // times by place in the table
  OrderedMap<int, bool> claimedLotteryPrizes;  // by number; false: drawn, and its prize waits
  std::vector<int> claimedMissions;            // by the draws they ask for
  std::vector<PoolBallData> boardProgression;  // the balls that are left
  bool isBallOwed = false;                     // a flower was spent, and the machine has not given its ball yet
  FIELDS_OF(UserEventOf, items, totalDraws, countMissLottery, tickets, claimedTicketPrizes, claimedLotteryPrizes,
            claimedMissions, boardProgression, isBallOwed)

private:
  void Reset() override {
    UserEventOf::Reset();
    shopItems.clear();
  }
  ProtectedInt* CounterOf(ItemType type) override { return type == ItemType::EVENT_POOL_PARTY_ITEM ? &items : nullptr; }
};
