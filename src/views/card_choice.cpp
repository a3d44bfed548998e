/*
 * Lets the player pick one reward from a card's pool and say how many cards to spend on it. Open
 * resets the screen for a card, a tap on a cell stores its index and calls Refresh, and Choose
 * trades the cards for the reward. A preview goes the same way without the button that spends.
 */
#include "views/card_choice.h"

#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "core/ui/while_open.h"
#include "data/game_data.h"
#include "data/items/item_data.h"
#include "data/records/item_utils.h"
#include "views/cells/cell_choice.h"
#include "views/cells/reward_details.h"

namespace {
class LRewardChoiceQuantity : public BaseUI {
public:
  FIELDS_OF(BaseUI, textTitle, cell, textAbout, rewards, textName, textHeld, btAbout, textCount, count, btChoose)

  void OnCreate() override {
    count->changed.Connect(*this, [this](float) { ShowCount(); });
    btAbout->clicked.Connect(*this, [this] { TellOfChoice(Chosen(), pool); });
    btChoose->clicked.Connect(*this, [this] { Choose(); });
  }
  void OnEnable() override {
    EveryChange(*this, [this] { ShowHeld(); });  // he may gain a hero or a grade on the page that tells of them
  }

  void Open(const CardChoiceItemData& shown, int maxUse, bool isPreview) {
    card = &shown;
    isOnlyShown = isPreview;
    pool = card->GetPoolRewards();
    // An index into `pool`, so it must not outlive the pool it was chosen from.
    chosen = -1;
    textTitle->text = card->GetName();
    textAbout->text = card->GetDescription();
    cell->Show(LookOf({card->type, 1}));
    // With maxUse 50 and 12 cards held, the slider ends at 12. At 1 there is nothing to set, and
    // it is hidden.
    const int most = isPreview ? 1 : std::min(maxUse, ItemUtils::GetQuantityHave(card->type));
    count->step = 1;
    count->SetRange(1, float(most));
    count->Set(1);
    count->object.SetShown(most > 1);
    btChoose->object.SetShown(!isPreview);
    Refresh();
  }

private:
  Ref<Text> textTitle, textAbout, textName, textHeld, textCount;
  Ref<CellPicture> cell;
  Ref<Cells> rewards;
  Ref<Slider> count;
  Ref<Button> btAbout, btChoose;
  const CardChoiceItemData* card = nullptr;
  std::vector<RewardData> pool;
  int chosen = -1;  // none yet
  bool isOnlyShown = false;

  int Count() const { return int(count->Value()); }
  // Only for when something is chosen: at() throws on -1.
  const RewardData& Chosen() const { return pool.at(std::size_t(chosen)); }

  void Refresh() {
    rewards->Show<CellChoice>(pool, [this](CellChoice& choice, const RewardData& reward, int index) {
      choice.Load(reward, [this, index] {
        chosen = index;
        Refresh();
      });
      // Has to follow Load, which takes the highlight away.
      choice.Highlight(index == chosen);
    });
    textName->text =
        chosen >= 0 ? Chosen().GetTitle(true) : Localize(isOnlyShown ? "Tap one to learn more" : "Choose one");
    btAbout->object.SetShown(chosen >= 0);
    btChoose->SetInteractable(chosen >= 0);
    ShowHeld();
    ShowCount();
  }
  void ShowHeld() { textHeld->text = chosen < 0 ? "" : TextHeld(Chosen()); }
  void ShowCount() {
    // A reward of 5 with the slider at 12 reads x60; with nothing chosen the text stays empty.
    const int each = chosen < 0 ? 0 : Chosen().quantity;
    textCount->text = each > 0 ? Format("x{0:n0}", each * Count()) : "";
  }

  void Choose() {
    // A second tap while the screen closes must not spend again, and the stock may have shrunk
    // since Open set the slider's range.
    if (IsClosing() || chosen < 0 || ItemUtils::GetQuantityHave(card->type) < Count()) return;
    // A copy, so that multiplying leaves the pool's own quantity as it was.
    RewardData reward = Chosen();
    reward.quantity *= Count();
    ItemUtils::Consume(card->type, Count(), "use_item");
    ItemUtils::Receive({reward}, "use_item", {.showPopup = true});
    Close();
    PostEvent(EventID::UseRewardChoice);
  }
};
COMPONENT(LRewardChoiceQuantity)
}  // namespace

void ShowCardChoice(ItemType type, int maxUse, bool isPreview) {
  // The cast gives null for an item of another kind, and then nothing opens.
  if (const auto* card = dynamic_cast<const CardChoiceItemData*>(GameData::staticData.items->Find(type)))
    OpenUI<LRewardChoiceQuantity>(UIKey::REWARD_CHOICE_QUANTITY,
                                  [=](LRewardChoiceQuantity& screen) { screen.Open(*card, maxUse, isPreview); });
}

// Rests on the order of the ItemType values: both ends count, and so does whatever lies between
// them.
bool IsChoiceCard(ItemType type) {
  return type >= ItemType::CARD_SELECT_HERO_NORMAL && type <= ItemType::CARD_SELECT_EVOLUTION_STONE;
}
