/*
 * Fills a row with reward cells and adds up their widths. With a Scroll it goes back to the start,
 * otherwise it shrinks until the row fits.
 */
#include "views/cells/reward_row.h"

#include "views/cells/cell_reward.h"

COMPONENT(RewardRow)

float RewardRow::Show(const std::vector<RewardData>& rewards) {
  float needed = 0;
  object.Get<Cells>().Show<CellReward>(rewards, [&](CellReward& cell, const RewardData& reward) {
    cell.Load(reward);
    // The gap is added from the second cell on: three cells of 100 with a gap of 10 need 100 + 110
    // + 110 = 320.
    needed += cell.object.Get<Image>().Size().x + (needed > 0 ? object.Get<Row>().gap : 0);
  });
  // Without a Scroll, 1240 needed in a width of 620 gives a scale of 0.5. A row that fits is set
  // back to 1, which undoes the shrinking of an earlier Show().
  if (Scroll* scroll = object.Find<Scroll>())
    scroll->SetOffset(0);
  else
    object.Resize(needed > width ? width / needed : 1);
  return needed;
}
