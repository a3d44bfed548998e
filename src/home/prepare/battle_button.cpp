/*
 * Puts a battle's cost on its button; at a quantity of zero the price is hidden and the label
 * centred.
 */
#include "home/prepare/battle_button.h"

#include "views/cells/cell_look.h"
#include "views/price_tag.h"

COMPONENT(BattleButton)

void BattleButton::Ask(const RewardData& cost) {
  constexpr float kMiddle = 5, kAbovePrice = 18;
  price->SetShown(cost.quantity > 0);
  label->object.position.y = cost.quantity > 0 ? kAbovePrice : kMiddle;
  icon->sprite = LookOf(cost).icon;
  ShowPrice(*txPrice, cost.type, cost.quantity);
}
