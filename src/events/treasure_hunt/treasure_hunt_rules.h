// The treasure hunt: 36 squares hide 35 rewards and the board's ultimate one. What a square holds is drawn when it is
// opened. What gives or takes something here also saves.
#pragma once
#include "data/events/game_event_data.h"
#include "events/treasure_hunt/user_event_treasure_hunt.h"

struct TreasureRewardData {
  RewardData rewardData;
  int quantity = 0;  // squares that hide the like
};

struct EventTreasureHuntData : BaseGameEventData {
  static constexpr int kSquares = 36, kUltimate = 35;  // the last reward index is the ultimate's

  std::vector<RewardData> normalRewards;
  std::vector<RewardData> ultimateRewards;  // 1, 6 and 7 are for late players; the last comes when the others are gone
  std::vector<int> limitUltimateRewards;    // in one run
  int medalOpen = 0, medalReset = 0;
  FIELDS_OF(BaseGameEventData, normalRewards, ultimateRewards, limitUltimateRewards, medalOpen, medalReset)

  int GetLimit(int ultimateIndex) const;
  std::vector<TreasureRewardData> GroupNormalRewards() const;  // by type and quantity
};

struct TreasureFound {
  RewardData reward;
  bool isUltimate = false;
  std::vector<RewardData> received;  // what it has become: a chest's gear
};

class TreasureHuntRules {
public:
  TreasureHuntRules();
  const EventTreasureHuntData& data;
  UserEventTreasureHunt& run;

  bool HasBoard() const { return run.ultimateRewardIndex != -1; }
  void SetUpBoard();  // chooses its ultimate
  int ResetCost() const { return IsGotUltimateReward() ? 0 : data.medalReset; }
  bool ResetBoard();  // leaves none. False: too few medals

  bool CanPayOpening() const { return run.items >= data.medalOpen; }
  std::optional<TreasureFound> OpenBlock(int square);   // none: nothing has happened
  const RewardData* RewardAt(int rewardIndex) const;    // none for what a save has and the table has not
  std::optional<RewardData> FoundAt(int square) const;  // random fragments tell whose they are
  bool IsGotUltimateReward() const;
  bool IsAllOpen() const { return run.claimedRewards.size() >= EventTreasureHuntData::kSquares; }

  int GetRemainingStock(int ultimateIndex) const;
  int GetRandomRewardIndex() const;  // -1: none is left
  int GetRandomUltimateRewardIndex() const;
};
