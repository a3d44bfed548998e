// The slot machine with its three reels: ui/ui_event_slot_machine.
#include "core/feature.h"
#include "core/ui/ui_manager.h"
#include "engine/platform/store.h"
#include "engine/ui/widget_sound.h"
#include "events/shared/event_goods.h"
#include "events/shared/event_screen.h"
#include "events/shared/event_wallet.h"
#include "events/slot_machine/slot_machine_column.h"
#include "events/slot_machine/slot_machine_lever.h"
#include "events/slot_machine/slot_machine_rules.h"
#include "views/cells/cell_reward.h"

namespace {
// Button, arm and lever all lead to ClickBtSpin(), which asks for a connection and then calls
// Spin(). There the rules settle and save the result, and lastSpin keeps it while the reels run.
// Each column reports its stop to OnColumnSpinDone(), and the last one to stop releases what was
// held back: wallet, dot, star count, rewards and win effects.
class LEventSlotMachine : public EventScreen {
public:
  std::string sfxSpin, sfxStop, sfxNormalWin, sfxBigWin;
  std::vector<SlotIconLook> sprIcons;
  // Places in sprIcons, which Icons() hands to SlotIcons. Whoever reorders the sprites must change
  // these as well, or the reels will show a different result from the one paid.
  int indexBrun_1000 = 0, indexThor_150 = 0, indexHeirani_70 = 0, indexMina_40 = 0;
  FIELDS_OF(EventScreen, sfxSpin, sfxStop, sfxNormalWin, sfxBigWin, sprIcons, indexBrun_1000, indexThor_150,
            indexHeirani_70, indexMina_40, popupRewardStars, wallet, txPoints, btStarRewards, notifyStarReward,
            objRewardInfo, txLastReceivedStars, txWon, cellsWon, objHandTutorial, toggleFastSpin, AS(columns, "reel"),
            btSpin, txLabelSpin, lever, arm, objWin, prizeBurst, bigWin)

  void OnCreate() override {
    EventScreen::OnCreate();
    for (const Ref<Button>& button : {btSpin, arm}) button->clicked.Connect(*this, [this] { ClickBtSpin(); });
    lever->pulled.Connect(*this, [this] { ClickBtSpin(); });
    btStarRewards->clicked.Connect(*this, [this] { popupRewardStars->object.Show(); });
    WaitForMove({btSpin, btStarRewards});  // the stars know already what the reels will show
    toggleFastSpin->changed.Connect(*this, [](bool isOn) { PlayerStore().Set(KEY_FAST_SPIN, int(isOn)); });
    for (const Ref<SlotMachineColumn>& column : columns)
      column->spinDone.Connect(*this, [this] { OnColumnSpinDone(); });
  }

  void OnEnable() override {
    reelsRunning = 0;  // it may have been left in the middle of a spin
    EventScreen::OnEnable();
    // Around() wraps at the ends of the reel: with 8 icons, icon 0 rests between 7 and 1.
    for (const Ref<SlotMachineColumn>& column : columns) column->Rest(sprIcons, Icons().Around(indexBrun_1000));
    objHandTutorial->SetShown(ItemsHeld() > 0);
    // Spin() saves the stars before the reels start, so those of a spin that was left halfway are
    // already in this number.
    ShowStars(SlotMachineRules().run.stars);
    objRewardInfo->Hide();
    toggleFastSpin->Set(PlayerStore().Int(KEY_FAST_SPIN) == 1);
  }

  void CheckNotify() override {
    EventScreen::CheckNotify();
    if (!IsBusy()) notifyStarReward->SetShown(SlotMachineRules().IsAnyMilestoneReady());  // else it would tell early
  }

private:
  static constexpr char KEY_FAST_SPIN[] = "is_fast_spin_slot_machine";
  Ref<BaseUI> popupRewardStars;
  Ref<EventWallet> wallet;
  Ref<Text> txPoints, txWon, txLastReceivedStars, txLabelSpin;
  Ref<Button> btStarRewards, btSpin, arm;
  Ref<Object> notifyStarReward, objRewardInfo, objHandTutorial, objWin;
  Ref<Object> bigWin;  // who taps on sees it before the next spin
  Ref<Cells> cellsWon;
  Ref<Toggle> toggleFastSpin;
  std::vector<Ref<SlotMachineColumn>> columns;
  Ref<SlotMachineLever> lever;
  Ref<Particles> prizeBurst;
  // reelsRunning counts the columns that have yet to stop, and above 0 the screen is busy.
  // shownStars is the number on display, which lags behind the saved one during a spin.
  int reelsRunning = 0, shownStars = 0;
  SlotSpin lastSpin;

  bool IsBusy() const override { return reelsRunning > 0; }
  bool MaySpin() const {
    return !IsBusy() && !bigWin->Shown() && !IsCovered();  // a finger may have held the lever since before
  }
  std::vector<Ref<BaseUI>> BackChain() const override { return {popupShop, popupGuide, popupRewardStars}; }
  SlotIcons Icons() const {
    return {int(sprIcons.size()), indexBrun_1000, indexThor_150, indexHeirani_70, indexMina_40};
  }

  void ReloadItems() override {
    // The wallet waits for the reels, while the ticket count below changes as soon as the spin is
    // paid.
    if (!IsBusy()) wallet->Reload();
    PurseLabel().text = Format("{0:n0}", ItemsHeld());
    txLabelSpin->object.Get<Group>().alpha = ItemsHeld() > 0 ? 1 : .6f;
    CheckNotify();
  }

  void ShowStars(int stars) { txPoints->text = Format("{0:n0}", shownStars = stars); }

  void ClickBtSpin() {
    objHandTutorial->Hide();
    if (!MaySpin()) return;
    // The tickets are looked at here to choose between spinning and the shop. Spin() looks again,
    // because the answer about the connection may come after things have changed.
    if (ItemsHeld() > 0) return WhenOnline([this] { Spin(); });
    UIManager::Instance()->ShowToastMessageError(MessageErrorType::INSUFFICIENT_RESOURCES);
    popupShop->object.Show();
  }

  void Spin() {
    constexpr float kFastSpeed = 5, kUntilReelsWhirr = .35f;
    if (!MaySpin() || ItemsHeld() <= 0) return;
    // Set before the rules pay out, so that ReloadItems() and CheckNotify() find the screen busy
    // and don't give the result away.
    reelsRunning = int(columns.size());
    // value() throws when the rules refuse for want of a ticket, hence the check of ItemsHeld()
    // above.
    lastSpin = SlotMachineRules().Spin().value();
    ReloadItems();
    lever->Swing();
    objRewardInfo->Hide();
    objWin->Hide();

    const bool isFastSpin = toggleFastSpin->IsOn();
    const std::array<int, 3> payline = Icons().Payline(lastSpin.result);
    // The first reel starts at once and each other one after its own random wait of .2 to 1
    // second, so the third may start before the second. A fast spin starts them together at five
    // times the speed. payline has three icons, so at() throws for a fourth column.
    for (std::size_t reel = 0; reel < columns.size(); ++reel)
      After(reel == 0 || isFastSpin ? 0 : looks.Range(.2f, 1),
            [this, reel, stop = Icons().Around(payline.at(reel)), isFastSpin] {
              columns[reel]->StartRun(stop, isFastSpin ? kFastSpeed : 1);
            });
    if (!isFastSpin) After(kUntilReelsWhirr, [this] { PlayWidgetSound(sfxSpin); });
  }

  void OnColumnSpinDone() {
    constexpr float kCounting = .75f;
    // OnEnable() sets the count to 0, and a stop reported after that must not take it below.
    if (!IsBusy()) return;
    // The toggle is read afresh here, whereas the speed was fixed when the spin began: switching
    // it midway changes the sounds of the stops but not the pace.
    if (!toggleFastSpin->IsOn()) PlayWidgetSound(sfxStop);
    if (--reelsRunning > 0) return;
    // The count has just reached 0, so this call brings the wallet and the milestone dot up to
    // date.
    ReloadItems();
    // The start is captured once because ShowStars() overwrites shownStars at each step. From 10
    // to 15, half way gives 12.5 and shows 12.
    Animate(txPoints->object, kCounting, [this, from = shownStars, to = int(SlotMachineRules().run.stars)](float part) {
      ShowStars(int(std::lerp(float(from), float(to), part)));
    });
    SetTextNoteRewards();
    // These comparisons lean on the order of SlotMachineResult: MISS and MINA_X1 end here,
    // RANDOM_X3 and MINA_X3 are normal wins, and HEIRANI_X3 and above are big ones. A new result
    // must be put in its proper place there.
    if (lastSpin.result < SlotMachineResult::RANDOM_X3) return;
    const bool isBigWin = lastSpin.result >= SlotMachineResult::HEIRANI_X3;
    objWin->Show();
    PlayWidgetSound(isBigWin ? sfxBigWin : sfxNormalWin);
    if (!isBigWin) return;
    prizeBurst->Play();
    bigWin->Show();
  }

  void SetTextNoteRewards() {
    // Spin() has hidden the panel, and it stays hidden when no reward came, even if the spin
    // brought stars.
    if (lastSpin.received.empty()) return;
    objRewardInfo->Show();
    txLastReceivedStars->text = Format("{0:n0}", lastSpin.stars);
    txLastReceivedStars->object.Parent()->SetShown(lastSpin.stars > 0);
    txWon->object.SetShown(lastSpin.received.size() == 1);  // else there is no room for the word
    cellsWon->Show<CellReward>(lastSpin.received,
                               [](CellReward& cell, const RewardData& reward) { cell.Load(reward, false); });
  }
};
COMPONENT(LEventSlotMachine)

const Feature kSlotMachine("ui_event_slot_machine", {.hasDot = [] {
                             // Stars may still have a milestone to claim when the tickets are used
                             // up, so the dot asks for both.
                             return IsAnythingLeft(GameEvent::LUCKY_MACHINE) ||
                                    SlotMachineRules().IsAnyMilestoneReady();
                           }});
}  // namespace
