/*
 * Draws one step that pays out a reward once a count is reached, in the state that the caller
 * passes in, and runs the caller's action on a tap only while that state is READY.
 */
#include "views/cells/cell_milestone.h"

COMPONENT(CellMilestone)

void CellMilestone::OnCreate() {
  objReady->Get<Button>().clicked.Connect(*this, [this] {
    if (const Action asked = claim) asked();  // a copy, because it shows this cell anew
  });
}

void CellMilestone::Show(const RewardData& reward, int requirement, RewardState state, Action newClaim) {
  // Dropped in the other states, so a reused cell can't run the action of an earlier Show().
  claim = state == RewardState::READY ? std::move(newClaim) : nullptr;
  cellReward->Load(reward, state != RewardState::CLAIMED);
  txRequire->text = Format("{0:n0}", requirement);
  objReady->SetShown(state == RewardState::READY);
  objClaimed->SetShown(state == RewardState::CLAIMED);
  objLocked->SetShown(state == RewardState::LOCKED);
}
