// All that the treasure hunt's boards may hide.
#include "core/ui/base_ui.h"
#include "events/shared/event_goods.h"
#include "events/treasure_hunt/treasure_hunt_rules.h"
#include "views/cells/cell_reward.h"

namespace {
class ElementTreasureHuntUltimate : public Component {
public:
  // The stock is what GetRemainingStock() leaves of the limit in this run, so both numbers are
  // needed for the text. A hidden prize is loaded like the rest and its cell then switched off,
  // which keeps the cells in step with the table.
  void Load(const RewardData& reward, int stock, int limit) {
    cellReward->Load(reward);
    txLimit->text = StockText(stock, limit);
    object.SetShown(!IsPrizeHidden(reward));
  }
  FIELDS(cellReward, txLimit)

private:
  Ref<CellReward> cellReward;
  Ref<Text> txLimit;
};
COMPONENT(ElementTreasureHuntUltimate)

class ElementTreasureHuntRewardDescription : public Component {
public:
  // The quantity is the number of squares that hide this reward. How much one square gives is part
  // of the reward itself.
  void Load(const RewardData& reward, int quantity) {
    cellReward->Load(reward);
    txRewardName->text = reward.GetTitle();
    txQuantity->text = Format("{0:n0}", quantity);
  }
  FIELDS(cellReward, txRewardName, txQuantity)

private:
  Ref<CellReward> cellReward;
  Ref<Text> txRewardName, txQuantity;
};
COMPONENT(ElementTreasureHuntRewardDescription)

class PopupTreasureHuntRewardList : public BaseUI {
public:
  FIELDS_OF(BaseUI, ultimateRewardCells, elements)

  void OnEnable() override {
    // Read each time the popup opens, so an ultimate won since the last look is already taken off
    // its stock.
    const TreasureHuntRules rules;
    ultimateRewardCells->Show<ElementTreasureHuntUltimate>(
        rules.data.ultimateRewards, [&](ElementTreasureHuntUltimate& cell, const RewardData& reward, int index) {
          // The cell's index is the place in ultimateRewards, by which both the claims and the
          // limits are kept.
          cell.Load(reward, rules.GetRemainingStock(index), rules.data.GetLimit(index));
        });
    elements->Show<ElementTreasureHuntRewardDescription>(
        rules.data.GroupNormalRewards(),
        [](auto& row, const TreasureRewardData& group) { row.Load(group.rewardData, group.quantity); });
  }

private:
  Ref<Cells> ultimateRewardCells, elements;
};
COMPONENT(PopupTreasureHuntRewardList)
}  // namespace
