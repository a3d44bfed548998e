#include "views/pass_row.h"

COMPONENT(PassRow)

namespace {
struct PassMarks {
  bool isClaimed = false, isLocked = false;
};

void ShowPassSide(Cells& cells, const std::vector<RewardData>& rewards, PassMarks marks) {
  cells.Show<CellReward>(rewards, [marks](CellReward& cell, const RewardData& reward) {
    cell.Load(reward);
    cell.object.Part("tick").SetShown(marks.isClaimed);
    cell.object.Part("lock").SetShown(marks.isLocked);
  });
}
}  // namespace

void PassRow::OnCreate() {
  btClaimMore->clicked.Connect(*this, [this] {
    if (const Action asked = buyPass) asked();
  });
}

void PassRow::Show(const PassStep& step) {
  buyPass = step.buyPass;
  txDay->text = Format("{0}", step.number);
  ShowPassSide(*cellFree, step.free, {.isClaimed = step.isFreeClaimed});
  ShowPassSide(*cellPaid, step.paid, {.isClaimed = step.isPaidClaimed, .isLocked = !step.isBought});

  const bool needsPass = step.isFreeClaimed && !step.isBought;
  btClaimMore->object.SetShown(needsPass);
  btClaim->object.SetShown(!needsPass);
  btClaim->whyOff = step.waitsForOthers ? "Claim previous rewards first!" : step.whyNotReached;
  btClaim->Show(StateOfReward(step.isFreeClaimed && step.isPaidClaimed, step.isReached), step.claim);
}

void ScrollToStep(Cells& rows, int index) {
  const PassRow& row = rows.At<PassRow>(std::clamp(index, 0, rows.Count() - 1));
  rows.object.Get<Scroll>().ShowPart(row.object, true);
}
