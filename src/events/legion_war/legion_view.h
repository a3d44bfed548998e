// One of the two legions: its warriors, level, HP and prize. cells/legion.
#pragma once
#include "events/legion_war/legion_war_rules.h"
#include "views/cells/cell_reward.h"

class LegionView : public Component {
public:
  LegionSide side = LegionSide::ANGEL;
  Ref<Button> btSelectReward;

  void Load();
  void PointAtMissingPrize();
  void AnimateTakeDamage(const LegionBlow& blow);  // it strikes and is struck
  void ShowLevelUp(bool on) { objLevelUp->SetShown(on); }

  FIELDS(side, btSelectReward, txLevel, hand, cellReward, txDamage, objLevelUp, marks, AS(hpSlots, "hpSlot"), troop,
         AS(warriors, "warrior"), sparks)
  void OnCreate() override;

private:
  Ref<Text> txLevel, txDamage;
  Ref<Object> hand, objLevelUp;
  Ref<CellReward> cellReward;
  Ref<Row> marks;
  std::vector<Ref<Object>> hpSlots;  // each holds a bar
  Ref<Clips> troop;
  std::vector<Ref<Clips>> warriors;
  Ref<Particles> sparks;

  void LoadHp(int hp, int maxHp);
};
