// A machine full of balls. Each ball pays a ticket, a pack of things or a lottery number.
#pragma once
#include "core/ids/game_event.h"
#include "data/events/user_event_base.h"

ENUM(PoolBallType, Blue, Yellow, Red, Rainbow)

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

class UserEventPoolParty : public UserEventBase {
public:
  GameEvent GetEventID() const override { return GameEvent::POOL_PARTY; }

  int GetTicketHave(PoolPartyTicketType type) const;
  void ReceiveTickets(PoolPartyTicketType type, int quantity);
  void ConsumeTickets(PoolPartyTicketType type, int quantity);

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
  FIELDS_OF(UserEventBase, items, totalDraws, countMissLottery, tickets, claimedTicketPrizes, claimedLotteryPrizes,
            claimedMissions, boardProgression, isBallOwed)

private:
  void Reset() override {
    Renew(*this);
    shopItems.clear();
  }
};
