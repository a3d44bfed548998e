#include "core/event_dispatcher.h"
#include "core/shown_numbers.h"
#include "core/ui/ui_manager.h"
#include "data/cells/cell_reward.h"
#include "data/cells/reward_details.h"
#include "data/items/item_data.h"
#include "data/items/item_utils.h"
#include "data/user_data.h"
#include "startup/localize_manager.h"

namespace {
const CardChoiceItemData* FindCard(ItemType type) {
  return dynamic_cast<const CardChoiceItemData*>(GameData::staticData.items->Find(type));
}

class LRewardChoiceQuantity : public BaseUI {
public:
  FIELDS_OF(BaseUI, txName, txDescription, choices, groupUse, amount, txAmount, btUse)

  void OnCreate() override {
    amount->changed.Connect(*this, [this](float) { Refresh(); });
    btUse->clicked.Connect(*this, [this] { Use(); });
  }

  void Open(ItemType newType, int most, bool isPreview) {
    card = FindCard(newType);
    txName->text = card->GetName();
    txDescription->text = card->GetDescription();
    rewards = card->GetPoolRewards();
    choices->Show<Toggle>(rewards, [&](Toggle& choice, const RewardData& reward) {
      choice.object.Part("cell").Get<CellReward>().Load(reward, false);
      choice.SetInteractable(!isPreview);
      choice.changed.Connect(*this, [this](bool) { Refresh(); });
    });
    groupUse->SetShown(!isPreview);
    amount->SetRange(1, float(most));
    amount->Set(1);
    amount->object.SetShown(most > 1);
    Refresh();
  }

private:
  Ref<Text> txName, txDescription, txAmount;
  Ref<Cells> choices;
  Ref<Object> groupUse;
  Ref<Slider> amount;
  Ref<Button> btUse;
  const CardChoiceItemData* card = nullptr;
  std::vector<RewardData> rewards;

  int Chosen() const {
    for (int i = 0; i < int(rewards.size()); ++i)
      if (choices->At<Toggle>(i).IsOn()) return i;
    return -1;
  }

  void Refresh() {
    txAmount->text = Format("x{0}", int(amount->Value()));
    btUse->SetInteractable(Chosen() >= 0);
  }

  void Use() {
    const int count = int(amount->Value());
    if (IsClosing() || Chosen() < 0 || ItemUtils::GetQuantityHave(card->type) < count) return;
    RewardData reward = rewards.at(std::size_t(Chosen()));
    reward.quantity *= count;
    ItemUtils::Consume(card->type, count, "use_choice_card");
    ItemUtils::Receive({reward}, "use_choice_card", {.showPopup = true});
    GameData::userData.Save(true);
    PostEvent(EventID::UseRewardChoice);
    Close();
  }
};
COMPONENT(LRewardChoiceQuantity)
}  // namespace

bool IsChoiceCard(ItemType type) { return FindCard(type); }

void OpenCardChoice(ItemType card, int most, bool isPreview) {
  OpenUI<LRewardChoiceQuantity>(UIKey::REWARD_CHOICE_QUANTITY,
                                [=](LRewardChoiceQuantity& screen) { screen.Open(card, most, isPreview); });
}
