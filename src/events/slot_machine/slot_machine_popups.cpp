// What the slot machine's results pay, and what its stars do.
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ui/ui_manager.h"
#include "events/shared/event_goods.h"
#include "events/shared/prize_row.h"
#include "events/slot_machine/slot_machine_rules.h"
#include "views/card_choice.h"

namespace {
// Shows what one result pays, read anew at each showing. If the table has no row for `type`, the
// cells stay as they were.
class ElementSlotMachineRewardSpin : public Component {
public:
  SlotMachineResult type = SlotMachineResult::MISS;
  FIELDS(type, txPoint, cells)

  void OnEnable() override {
    const SlotMachineRewardData* row = SlotMachineRules().data.GetData(type);
    if (!row) return;
    txPoint->text = Format("+{0:n0}", row->starIncrease);
    cells->Show<CellReward>(row->poolRewards);
  }

private:
  Ref<Text> txPoint;
  Ref<Cells> cells;
};
COMPONENT(ElementSlotMachineRewardSpin)

class ElementSlotMachineRewardStars : public EventPrizeRow {
public:
  void Load(const EventSlotStarRewardMilestone& milestone, int index) {
    const RewardState state = SlotMachineRules().StateOfMilestone(index);
    // The action keeps a reference to the milestone, so the table has to outlive the row.
    Show(milestone.rewardData, "", state, [&milestone, index] { ClickBtClaim(index, milestone.rewardData); });
    txStarRequire->text = Format("{0:n0}", milestone.starRequire);
    object.Get<Group>().alpha = state == RewardState::CLAIMED ? .5f : 1;
    // A hidden prize still takes up its row, so `index` remains the milestone's place in the
    // table, by which it is claimed.
    object.SetShown(!IsPrizeHidden(milestone.rewardData));
  }
  FIELDS_OF(EventPrizeRow, txStarRequire)

private:
  Ref<Text> txStarRequire;

  static void ClickBtClaim(int index, const RewardData& prize) {
    // The claim comes first. If it fails nothing more happens, and for a prize that isn't a choice
    // card it is all there is to do.
    if (!SlotMachineRules().ClaimSlotMachineStarRewards(index) || !IsChoiceCard(prize.type)) return;
    // Lasts 1 second and so covers the half second until the choice opens; no tap gets in between.
    UIManager::Instance()->ActiveShield(true, 1);
    // Waits on the UIManager and with a copy of the prize, so the choice doesn't depend on this
    // row, which may be loaded anew or hidden by then.
    UIManager::Instance()->After(.5f, [prize] { ShowCardChoice(prize.type, prize.quantity); });
  }
};
COMPONENT(ElementSlotMachineRewardStars)

class PopupSlotMachineRewardStars : public BaseUI {
public:
  FIELDS_OF(BaseUI, txStars, elements)

  void OnEnable() override {
    // A claim can change the rows while the popup is open, so all of them are loaded again with
    // the star count.
    Listen(EventID::EventItemChanged, *this, [this] { LoadElements(); });
    LoadElements();
  }

private:
  Ref<Text> txStars;
  Ref<Cells> elements;

  void LoadElements() {
    const SlotMachineRules rules;
    txStars->text = Format("{0:n0}", int(rules.run.stars));
    elements->Show<ElementSlotMachineRewardStars>(
        rules.data.starRewards, [](auto& row, const auto& milestone, int index) { row.Load(milestone, index); });
  }
};
COMPONENT(PopupSlotMachineRewardStars)
}  // namespace
