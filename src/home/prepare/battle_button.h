// "Battle", on the screens where the team is chosen. It names what the battle costs: cells/battle_button.
#pragma once
#include "data/reward.h"
#include "engine/engine.h"

class BattleButton : public Component {
public:
  void Ask(const RewardData& cost);  // none of something: the battle is free

  FIELDS(label, price, icon, txPrice)

private:
  Ref<Text> label, txPrice;
  Ref<Object> price;
  Ref<Image> icon;
};
