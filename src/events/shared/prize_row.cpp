#include "events/shared/prize_row.h"

COMPONENT(EventPrizeRow)
COMPONENT(ElementLotteryPrize)

void EventPrizeRow::Show(const RewardData& reward, const std::string& note, RewardState state, Action claim) {
  constexpr float kAboveNote = 18;
  cellReward->Load(reward);
  txName->text = reward.AsShown().GetTitle();
  txName->object.position.y = note.empty() ? 0 : kAboveNote;
  txNote->text = note;
  btClaim->Show(state, std::move(claim));
}

void ElementLotteryPrize::Show(int number, const RewardData& reward, RewardState state, Action claim) {
  EventPrizeRow::Show(reward, "", state, std::move(claim));
  txNumber->text = Format("{0}", number);
  ball->sprite = state == RewardState::LOCKED ? "ui/round?color=slate" : "ui/round?color=gold";
}
