// What gemstone chests held: it leaps out of the chest, one thing after the other.
#include "core/ui/ui_manager.h"
#include "engine/ui/widget_sound.h"
#include "shop/chests/big_chest.h"
#include "shop/chests/chest_button.h"
#include "views/cells/cell_reward.h"
#include "views/opened_chests.h"

namespace {
// Plays the opening of gemstone chests and then offers to open more. Open loads the cells and
// hides them, BeginWhenSeen waits for the screen to fade in and bursts the chest, and the chest's
// opened signal starts Reveal. Reveal sends the cells out and only at its end gives back the
// buttons and the way back.
class LOpenGemstone : public OpenedChestsScreen {
public:
  FIELDS_OF(OpenedChestsScreen, chest, elements, btOpenAgain, btClose)

  void OnCreate() override {
    chest->opened.Connect(*this, [this] { Start(Reveal()); });
    btClose->clicked.Connect(*this, [this] { Back(); });
  }
  void Open(const OpenedChests& news) override;

private:
  Ref<BigChest> chest;
  Ref<Cells> elements;
  Ref<ChestButton> btOpenAgain;
  Ref<Button> btClose;
  OpenedChests opened;

  Object& CellAt(int index) { return elements->At<Area>(index).object.Part("reward"); }
  Routine BeginWhenSeen();
  Routine Reveal();
};
COMPONENT(LOpenGemstone)
}  // namespace

void LOpenGemstone::Open(const OpenedChests& news) {
  opened = news;
  // Cells are filled and revealed by index into this shortened list, so both loops must count it
  // and not the news.
  opened.rewards = Shorten(news.rewards);
  // Ends what still runs from an earlier opening, which would otherwise go on revealing cells that
  // now hold new rewards.
  StopRoutines();
  isBackable = false;
  btClose->object.Hide();
  btOpenAgain->object.Hide();
  chest->Load(opened.chest);
  chest->object.Hide();
  for (int i = 0; i < int(opened.rewards.size()); ++i) {
    CellAt(i).Get<CellReward>().Load(opened.rewards[std::size_t(i)]);
    CellAt(i).Hide();
  }
  // Hides cells left over from an opening with more rewards.
  elements->HideFrom(int(opened.rewards.size()));
  Start(BeginWhenSeen());
}

// The screen is there before its pictures are painted.
Routine LOpenGemstone::BeginWhenSeen() {
  while (object.Find<Group>() && object.Get<Group>().alpha < 1) co_await NextFrame();
  chest->object.Show();
  chest->Burst();
}

Routine LOpenGemstone::Reveal() {
  constexpr float kBetweenCells = .15f, kLeap = .35f, kLook = .5f;
  for (int i = 0; i < int(opened.rewards.size()); ++i) {
    Object& cell = CellAt(i);
    // The cell starts where the chest is, put in its parent's coordinates, and flies to the
    // parent's origin.
    cell.position = cell.Parent()->ToLocal(chest->object.World());
    cell.Show();
    // Not awaited: a leap lasts .35 s and the next begins after .15 s, so up to three cells are in
    // the air together.
    MoveLocal(cell, {}, kLeap, {.ease = Ease::OUT_BACK});
    PlayWidgetSound("sfx_card_deal");
    co_await Seconds(kBetweenCells);
  }
  co_await Seconds(kLook);
  isBackable = true;
  btClose->object.Show();
  btOpenAgain->object.Show();
  btOpenAgain->Offer(opened.chest, opened.times);
}
