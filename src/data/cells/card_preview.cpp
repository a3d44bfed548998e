// What a choice card can become. Who owns one chooses in the bag.
#include "core/ui/ui_manager.h"
#include "data/cells/cell_reward.h"
#include "data/cells/reward_details.h"
#include "data/game_data.h"
#include "data/items/item_data.h"

namespace {
const CardChoiceItemData* FindCard(ItemType type) {
  return dynamic_cast<const CardChoiceItemData*>(GameData::staticData.items->Find(type));
}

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

bool IsChoiceCard(ItemType type) {
  return type >= ItemType::CARD_SELECT_HERO_NORMAL && type <= ItemType::CARD_SELECT_EVOLUTION_STONE;
}

void PreviewChoiceCard(ItemType type) {
  OpenUI<LRewardChoiceQuantity>(UIKey::REWARD_CHOICE_QUANTITY,
                                [type](LRewardChoiceQuantity& screen) { screen.Open(*FindCard(type)); });
}
