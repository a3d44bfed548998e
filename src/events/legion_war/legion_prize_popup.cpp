/*
 * Lets the player choose a prize for one legion from the pool. Open takes over the side and its
 * saved pick, and Reload draws a cell for each prize with the current one highlighted. A tap on a
 * ready cell changes rewardIndex in the popup alone; the confirm button is what writes the choice
 * into the rules, closes the popup and emits confirmed.
 */
#include "events/legion_war/legion_prize_popup.h"

#include "core/audio_tag.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "engine/ui/widget_sound.h"
#include "events/shared/event_goods.h"
#include "views/cells/cell_reward.h"

COMPONENT(PopupSelectLegionReward)

namespace {
class ElementSelectLegionReward : public Component {
public:
  void Load(LegionSide side, int index, Action select) {
    const LegionWarRules rules;
    const LegionWarRewardData& prize = rules.data.poolRewards.at(std::size_t(index));
    const RewardState state = rules.StateOfPrize(side, index);
    const bool isLocked = state == RewardState::LOCKED;
    // Set on each load, also to null, so that a cell which was ready before loses its old action.
    // A claimed prize does nothing when tapped.
    callback = state == RewardState::READY ? std::move(select) : nullptr;
    // Rounds are stored from 0 and shown from 1: roundIndex 2 reads as round 3.
    if (isLocked)
      callback = [round = prize.roundIndex + 1] {
        UIManager::Instance()->ShowToastMessage(Localize("This reward opens in round {0}.", round), false);
      };
    cellReward->Load(rules.data.GetRewardByIndex(index).value(), isLocked);
    txNote->text = isLocked ? Localize("Round {0}", prize.roundIndex + 1)
                            : StockText(rules.GetLegionRewardRemaining(side, index), prize.limit);
    objLock->SetShown(isLocked);
    objCompleted->SetShown(state == RewardState::CLAIMED);
    // A hidden prize keeps its cell, so the index of a cell remains that of the pool.
    object.SetShown(!IsPrizeHidden(prize.reward));
  }
  void Highlight(bool isOn) { objHighlight->SetShown(isOn); }

  FIELDS(cellReward, txNote, objHighlight, objLock, objCompleted)
  void OnCreate() override {
    object.Get<Button>().clicked.Connect(*this, [this] {
      if (const Action asked = callback) asked();  // a copy, because it loads this cell anew
    });
  }

private:
  Ref<CellReward> cellReward;
  Ref<Text> txNote;
  Ref<Object> objHighlight, objLock, objCompleted;
  Action callback;
};
COMPONENT(ElementSelectLegionReward)
}  // namespace

void PopupSelectLegionReward::OnCreate() {
  btConfirm->clicked.Connect(*this, [this] {
    // Written before confirmed is emitted, so its listeners already find the new prize.
    LegionWarRules().SelectLegionReward(side, rewardIndex);
    Close();
    confirmed();
  });
}

void PopupSelectLegionReward::Open(LegionSide newSide) {
  side = newSide;
  // Begins with the saved pick, so a highlight that was never confirmed is forgotten.
  rewardIndex = LegionWarRules().Of(side).rewardIndex;
  object.Show();
  btConfirm->object.SetShown(LegionWarRules().CanSelect(side));
  Reload();
}

void PopupSelectLegionReward::Reload() {
  // A negative index means that nothing is picked yet.
  btConfirm->SetInteractable(rewardIndex >= 0);
  elements->Show<ElementSelectLegionReward>(LegionWarRules().data.poolRewards,
                                            [this](ElementSelectLegionReward& cell, const auto&, int index) {
                                              cell.Load(side, index, [this, index] { OnSelectReward(index); });
                                              cell.Highlight(index == rewardIndex);
                                            });
}

void PopupSelectLegionReward::OnSelectReward(int index) {
  // In a battle, a side that can no longer choose keeps its highlight. Outside one the highlight
  // may still move, which changes nothing until it is confirmed.
  if (const LegionWarRules rules; rules.run.isBattling && !rules.CanSelect(side)) return;
  PlayWidgetSound(AudioTag::SFX_SELECT);
  rewardIndex = index;
  Reload();
}
