#include "views/cells/reward_row.h"

#include "core/ids/items.h"
#include "views/cells/cell_reward.h"

COMPONENT(RewardRow)

std::vector<RewardData> WithoutIdleAmounts(std::vector<RewardData> rewards) {
  for (RewardData& reward : rewards)
    if (reward.type == ItemType::GOLD_MULTIPLY_BY_IDLE || reward.type == ItemType::TOKEN_MULTIPLY_BY_IDLE)
      reward.quantity = 0;
  return rewards;
}

float RewardRow::Show(const std::vector<RewardData>& rewards) {
  float needed = 0;
  object.Get<Cells>().Show<CellReward>(rewards, [&](CellReward& cell, const RewardData& reward) {
    cell.Load(reward);
    needed += cell.object.Get<Image>().Size().x + (needed > 0 ? object.Get<Row>().gap : 0);
  });
  if (Scroll* scroll = object.Find<Scroll>())
    scroll->SetOffset(0);
  else
    object.Resize(needed > width ? width / needed : 1);
  return needed;
}
