// What a choice card can become. Who owns one chooses in the bag.
#include "core/ui/ui_manager.h"
#include "data/game_data.h"
#include "data/items/item_data.h"
#include "views/cells/cell_reward.h"
#include "views/cells/reward_details.h"

namespace {
// Lists the card's whole pool with its name and description. The cells get only their reward and
// no action, so nothing can be chosen or spent here.
class LRewardChoiceQuantity : public BaseUI {
public:
  FIELDS_OF(BaseUI, txName, txDescription, rewards)

  void Open(const CardChoiceItemData& card) {
    txName->text = card.GetName();
    txDescription->text = card.GetDescription();
    rewards->Show<CellReward>(card.GetPoolRewards(),
                              [](CellReward& cell, const RewardData& reward) { cell.Load(reward); });
  }

private:
  Ref<Text> txName, txDescription;
  Ref<Cells> rewards;
};
COMPONENT(LRewardChoiceQuantity)
}  // namespace

// Compares the values of the enumerators, both ends included. A new kind of choice card is
// recognised only if its value lies between these two.
bool IsChoiceCard(ItemType type) {
  return type >= ItemType::CARD_SELECT_HERO_NORMAL && type <= ItemType::CARD_SELECT_EVOLUTION_STONE;
}

void PreviewChoiceCard(ItemType type) {
  const auto* card = dynamic_cast<const CardChoiceItemData*>(GameData::staticData.items->Find(type));
  OpenUI<LRewardChoiceQuantity>(UIKey::REWARD_CHOICE_QUANTITY,
                                [card](LRewardChoiceQuantity& screen) { screen.Open(*card); });
}
