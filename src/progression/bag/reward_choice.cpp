#include "progression/bag/reward_choice.h"

#include "core/event_dispatcher.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "data/game_data.h"
#include "data/items/item_data.h"
#include "data/items/item_utils.h"
#include "progression/equipment/cell_choice.h"

namespace {
class LRewardChoice : public BaseUI {
public:
  FIELDS_OF(BaseUI, textTitle, rewards, textName, textCount, count, btChoose)

  void OnCreate() override {
    count->changed.Connect(*this, [this](float) { ShowCount(); });
    btChoose->clicked.Connect(*this, [this] { Choose(); });
  }

  void Open(ItemType shown, int maxUse) {
    card = GameData::staticData.items->GetData(shown);
    pool = dynamic_cast<const CardChoiceItemData&>(*card).GetPoolRewards();
    chosen = -1;
    textTitle->text = card->GetName();
    count->step = 1;
    const int most = std::min(maxUse, ItemUtils::GetQuantityHave(card->type));
    count->SetRange(1, float(most));
    count->Set(1);
    count->object.SetShown(most > 1);
    Refresh();
  }

private:
  Ref<Text> textTitle, textName, textCount;
  Ref<Cells> rewards;
  Ref<Slider> count;
  Ref<Button> btChoose;
  const ItemData* card = nullptr;
  std::vector<RewardData> pool;
  int chosen = -1;  // none yet

  int Count() const { return int(count->Value()); }

  void Refresh() {
    rewards->Show<CellChoice>(pool, [this](CellChoice& cell, const RewardData& reward, int index) {
      cell.Load(reward, [this, index] {
        chosen = index;
        Refresh();
      });
      cell.Highlight(index == chosen);
    });
    textName->text = chosen < 0 ? Localize("Choose one") : pool.at(std::size_t(chosen)).GetTitle(true);
    btChoose->SetInteractable(chosen >= 0);
    ShowCount();
  }
  void ShowCount() {
    const int each = chosen < 0 ? 0 : pool.at(std::size_t(chosen)).quantity;
    textCount->text = each > 0 ? Format("x{0}", each * Count()) : "";
  }

  void Choose() {
    if (IsClosing() || chosen < 0 || ItemUtils::GetQuantityHave(card->type) < Count()) return;
    RewardData reward = pool.at(std::size_t(chosen));
    reward.quantity *= Count();
    ItemUtils::Consume(card->type, Count(), "use_item");
    ItemUtils::Receive({reward}, "use_item", {.showPopup = true});
    Close();
    PostEvent(EventID::UseRewardChoice);
  }
};
COMPONENT(LRewardChoice)
}  // namespace

void OpenRewardChoice(ItemType card, int maxUse) {
  OpenUI<LRewardChoice>(UIKey::REWARD_CHOICE, [=](LRewardChoice& screen) { screen.Open(card, maxUse); });
}
