/*
 * Fills a row in a list of prizes; the lottery's row lets the common one do its part, then adds
 * its numbered ball.
 */
#include "events/shared/prize_row.h"

COMPONENT(EventPrizeRow)
COMPONENT(ElementLotteryPrize)

void EventPrizeRow::Show(const RewardData& reward, const std::string& note, RewardState state, Action claim) {
  constexpr float kGap = 10;
  cellReward->Load(reward);
  txName->text = reward.AsShown().GetTitle();
  txNote->text = note;
  // Sizes are read after both texts are set. A note 30 high puts the name at (30 + 10) / 2 = 20;
  // without a note it sits in the middle.
  txName->object.position.y = note.empty() ? 0 : (txNote->Size().y + kGap) / 2;
  txNote->object.position.y = -(txName->Size().y + kGap) / 2;
  btClaim->Show(state, std::move(claim));
}

void ElementLotteryPrize::Show(int number, const RewardData& reward, RewardState state, Action claim) {
  EventPrizeRow::Show(reward, "", state, std::move(claim));
  txNumber->text = Format("{0}", number);
  ball->sprite = state == RewardState::LOCKED ? "ui/round?color=slate" : "ui/round?color=gold";
}
