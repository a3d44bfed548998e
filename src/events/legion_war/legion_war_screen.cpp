// Angels against devils, and below them the rewards for attacking: ui/ui_event_legion_war.
#include "core/feature.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "engine/ui/widget_sound.h"
#include "events/legion_war/legion_prize_popup.h"
#include "events/legion_war/legion_view.h"
#include "events/shared/event_goods.h"
#include "events/shared/event_screen.h"
#include "views/cells/cell_milestone.h"

namespace {
// The screen keeps no copy of the run; it builds a LegionWarRules wherever it needs one. Legions
// are drawn by LoadLegions on opening, after a pick and after a fall, while an ordinary blow is
// only animated.
class LEventLegionWar : public EventScreen {
public:
  std::string sfxAttack;
  FIELDS_OF(EventScreen, sfxAttack, popupSelectReward, btAttack, txCurAttacks, txRound, milestoneRewards, angel, devil)

  void OnCreate() override {
    EventScreen::OnCreate();
    btAttack->clicked.Connect(*this, [this] { ClickBtAttack(); });
    WaitForMove({btAttack});
    for (const Ref<LegionView>& legion : {angel, devil})
      legion->btSelectReward->clicked.Connect(*this, [this, legion] { popupSelectReward->Open(legion->side); });
    popupSelectReward->confirmed.Connect(*this, [this] { LoadLegions(); });
  }

  void OnEnable() override {
    // A lock left from an earlier showing would otherwise keep the attack button dead.
    isCalculatingDamage = false;
    EventScreen::OnEnable();
    LoadLegions();
  }

private:
  Ref<PopupSelectLegionReward> popupSelectReward;
  Ref<Button> btAttack;
  Ref<Text> txCurAttacks, txRound;
  Ref<Cells> milestoneRewards;
  Ref<LegionView> angel, devil;
  bool isCalculatingDamage = false;

  bool IsBusy() const override { return isCalculatingDamage; }
  std::vector<Ref<BaseUI>> BackChain() const override { return {popupShop, *popupSelectReward, popupGuide}; }

  void ReloadItems() override {
    EventScreen::ReloadItems();
    LoadMilestoneProgress();
  }

  void LoadLegions() {
    // roundIndex counts from 0, the player from 1.
    txRound->text = Localize("Round {0}", LegionWarRules().run.roundIndex + 1);
    angel->Load();
    devil->Load();
  }

  void LoadMilestoneProgress() {
    const LegionWarRules rules;
    txCurAttacks->text = Localize("You attacked {0} times", int(rules.run.totalAttacks));
    milestoneRewards->Show<CellMilestone>(
        rules.data.milestoneRewards, [&](CellMilestone& cell, const EventAccumulateRewardData& step, int index) {
          // The button keeps only the index and asks new rules when clicked, since the local ones
          // are gone by then.
          cell.Show(step.rewards, step.requirements, rules.StateOfMilestone(index), [index] { ClaimMilestone(index); });
          std::string times = Localize("{0} times", step.requirements);
          std::ranges::replace(times, ' ', '\n');  // "5 times" on as many lines as "200 times"
          cell.object.Part("txRequire").Get<Text>().text = times;
        });
  }

  static void ClaimMilestone(int index) {
    if (!LegionWarRules().ClaimLegionMilestoneReward(index))
      UIManager::Instance()->Refuse("Claim previous rewards first!");
  }

  // ---- attacking
  void ClickBtAttack() {
    // The order decides what the player hears first: a missing prize is pointed out before a lack
    // of horns, and nobody is sent for more horns while an attack could not start anyway.
    if (isCalculatingDamage) return;
    if (const LegionWarRules rules; !rules.PrizeOf(LegionSide::ANGEL) || !rules.PrizeOf(LegionSide::DEVIL)) {
      angel->PointAtMissingPrize();
      devil->PointAtMissingPrize();
      return UIManager::Instance()->ShowToastMessage("Please select Legion's reward");
    }
    if (ItemsHeld() <= 0) return OfferMoreItems();
    // Only the first attack after a fall, or of the whole run, asks for confirmation, because from
    // then on the picks are fixed. isBattling is read when the call runs, not when the button was
    // clicked.
    WhenOnline([this] { LegionWarRules().run.isBattling ? Battle() : AskToBegin(); });
  }

  void AskToBegin() {
    UIManager::Instance()->ShowNotice(
        {.content = "Begin the battle?\nYou cannot change the rewards until a legion is defeat.",
         .type = PopupNoticeType::YesNo,
         .yes = WhileOpen(*this, [this] { Battle(); })});
  }

  void Battle() {
    constexpr float kUntilNextAttack = 2;
    // Checked again because the online check and the notice can answer after the click; a second
    // answer within the two seconds would spend another horn.
    if (isCalculatingDamage) return;
    const std::optional<LegionAttack> attack = LegionWarRules().BattleLegionWar();
    // The rules repeat the checks on horns and prizes, and an empty result means that nothing was
    // spent.
    if (!attack) return;
    PlayWidgetSound(sfxAttack);
    angel->AnimateTakeDamage(attack->angel);
    devil->AnimateTakeDamage(attack->devil);
    // Takes away the sign of an earlier fall; ShowFall puts it back half a second later for a
    // legion that falls now.
    angel->ShowLevelUp(false);
    devil->ShowLevelUp(false);
    // Brings the horns and the milestones up to date at once, while the blows still play.
    ReloadItems();
    // The blow has to be asked, not the run: a fallen legion already has its new level and full HP
    // there.
    if (attack->angel.hpLeft == 0 || attack->devil.hpLeft == 0) ShowFall(*attack);
    // The two seconds outlast the half second of ShowFall, so a fall is drawn before the next
    // attack can begin.
    isCalculatingDamage = true;
    After(kUntilNextAttack, [this] { isCalculatingDamage = false; });
  }

  // The prizes are already in the save, so this only shows them. The shield blocks input for as
  // long as the fall lasts. The attack is captured by value because the one in Battle is gone when
  // the delayed call runs.
  void ShowFall(const LegionAttack& attack) {
    constexpr float kFalling = .5f;
    UIManager::Instance()->ActiveShield(true, kFalling);
    After(kFalling, [this, attack] {
      ShowRewards(attack.prizes);
      // Draws the next level, its full HP and the empty pick, which the rules had set before the
      // animation began.
      LoadLegions();
      angel->ShowLevelUp(attack.angel.hpLeft == 0);
      devil->ShowLevelUp(attack.devil.hpLeft == 0);
    });
  }
};
COMPONENT(LEventLegionWar)

const Feature kLegionWar("ui_event_legion_war", {.hasDot = [] {
                           // The dot also shows for a milestone that can be claimed when no horns
                           // are left.
                           return IsAnythingLeft(GameEvent::LEGION_WAR) || LegionWarRules().IsAnyMilestoneReady();
                         }});
}  // namespace
