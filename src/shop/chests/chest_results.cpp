// What chests held: it leaps out of the chest, one thing after the other.
#include "core/audio_tag.h"
#include "core/ui/ui_manager.h"
#include "data/game_data.h"
#include "data/units/static_unit_data.h"
#include "engine/ui/widget_sound.h"
#include "shop/chests/big_chest.h"
#include "shop/chests/chest_button.h"
#include "views/cells/cell_reward.h"
#include "views/opened_chests.h"

namespace {
// Runs one opening from the shut chest to the buttons. Open prepares hidden cells and starts
// BeginWhenSeen, which lands and bursts the chest; the chest's `opened` then starts Reveal.
// Subclasses add their effects in OnRevealed, called as each reward leaps out.
class ChestResultScreen : public OpenedChestsScreen {
public:
  FIELDS_OF(OpenedChestsScreen, chest, elements, btOpenAgain, btClose, btBackground)

  void OnCreate() override {
    chest->opened.Connect(*this, [this] { Start(Reveal()); });
    chest->object.Get<Clips>().ended.Connect(*this, [this](const std::string& clip) {
      if (clip == "spring") Shield(false);
    });
    btClose->clicked.Connect(*this, [this] { Back(); });
  }
  // A screen that goes away in the middle of a burst must not leave the shield up over the others.
  void OnDisable() override { Shield(false); }
  void Back() override {
    if (btClose->object.Shown()) OpenedChestsScreen::Back();  // not before he has seen what was in it
  }
  void Open(const OpenedChests& news) override;

protected:
  Ref<Cells> elements;

  virtual void OnRevealed(const RewardData&) {}

private:
  Ref<BigChest> chest;
  Ref<ChestButton> btOpenAgain;
  Ref<Button> btClose, btBackground;
  OpenedChests opened;
  bool isShielded = false;

  Object& CellAt(int index) { return elements->At<Area>(index).object.Part("reward"); }
  void Shield(bool isOn) {
    // The manager hears only of changes, so lowering a shield that is already down does nothing.
    // Without a manager just the flag changes.
    if (std::exchange(isShielded, isOn) != isOn && UIManager::Instance()) UIManager::Instance()->ActiveShield(isOn);
  }
  Routine BeginWhenSeen();
  Routine Reveal();
};

class LOpenGemstone : public ChestResultScreen {};
COMPONENT(LOpenGemstone)

// Hero chests without the cards. Fragments of an SR hero or turret shake the whole screen.
class LOpenChest : public ChestResultScreen {
  void OnRevealed(const RewardData& reward) override {
    constexpr float kShake = .2f, kStrength = 10;
    const StaticUnitData& units = *GameData::staticData.units;
    if ((reward.heroFragmentDetail && units.GetHeroData(reward.heroFragmentDetail->id)->tier == Tier::SR) ||
        (reward.turretFragmentDetail && units.GetTurretData(reward.turretFragmentDetail->id)->tier == Tier::SR))
      Shake(object, kShake, kStrength);  // as the camera would, if it saw more than the world
  }
};
COMPONENT(LOpenChest)
}  // namespace

void ChestResultScreen::Open(const OpenedChests& news) {
  opened = news;
  opened.rewards = Shorten(news.rewards);
  // The button for another round opens this same screen again, and an old Reveal would go on
  // showing cells over the new ones.
  StopRoutines();
  // With btClose hidden, Back does nothing until Reveal has shown it again.
  for (Object* later : {&btClose->object, &btBackground->object, &btOpenAgain->object, &chest->object}) later->Hide();
  chest->Load(opened.chest);
  for (int i = 0; i < int(opened.rewards.size()); ++i) {
    CellAt(i).Get<CellReward>().Load(opened.rewards[std::size_t(i)]);
    CellAt(i).Hide();
  }
  // Cells are left over from a longer round: after ten rewards, a single one hides those from
  // index 1 on.
  elements->HideFrom(int(opened.rewards.size()));
  Start(BeginWhenSeen());
}

Routine ChestResultScreen::BeginWhenSeen() {
  constexpr float kUntilBurst = .5f;
  while (!IsInSight()) co_await NextFrame();
  // Not before the screen is in sight, or the chest would land unseen.
  chest->Land();
  co_await Seconds(kUntilBurst);
  Shield(true);
  chest->Burst();
}

Routine ChestResultScreen::Reveal() {
  constexpr float kBetweenCells = .15f, kLeap = .35f, kLook = .5f;
  PlayWidgetSound(AudioTag::SFX_RECEIVE_REWARD);
  for (int i = 0; i < int(opened.rewards.size()); ++i) {
    Object& cell = CellAt(i);
    // Starts the reward at the chest, in its parent's coordinates, and lets it leap to zero, its
    // place in the cell. The cell itself doesn't move, so the layout stays as it is.
    cell.position = cell.Parent()->ToLocal(chest->object.World());
    cell.Show();
    // Not awaited, so the leaps overlap: each takes .35 seconds and the next starts after .15.
    // With ten rewards the last one starts at 1.35 and the buttons come at 2 seconds.
    MoveLocal(cell, {}, kLeap, {.ease = Ease::OUT_BACK});
    OnRevealed(opened.rewards[std::size_t(i)]);
    co_await Seconds(kBetweenCells);
  }
  co_await Seconds(kLook);
  btClose->object.Show();
  btBackground->object.Show();
  // Offer would throw for it, as ChestButton has no price for this chest.
  if (opened.chest == ChestDetailType::DELUXE_SUPER) co_return;  // only the store sells it
  btOpenAgain->object.Show();
  btOpenAgain->Offer(opened.chest, opened.times);
}
