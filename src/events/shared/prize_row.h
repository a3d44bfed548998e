// A prize in an event's list: cells/event_prize. Each kind of list adds what it costs.
#pragma once
#include "views/cells/cell_reward.h"
#include "views/claim_button.h"

class EventPrizeRow : public Component {
public:
  // `note` stands below the prize's name.
  void Show(const RewardData& reward, const std::string& note, RewardState state, Action claim);
  FIELDS(cellReward, txName, txNote, btClaim)

private:
  Ref<CellReward> cellReward;
  Ref<Text> txName, txNote;
  Ref<ClaimButton> btClaim;
};

// One that waits for its number to be drawn: cells/lottery_prize.
class ElementLotteryPrize : public EventPrizeRow {
public:
  void Show(int number, const RewardData& reward, RewardState state, Action claim);
  FIELDS_OF(EventPrizeRow, ball, txNumber)

private:
  Ref<Image> ball;
  Ref<Text> txNumber;
};
