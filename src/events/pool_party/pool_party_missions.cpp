// What so many plays at the pool party bring: flowers, a gift, and better balls for the machine.
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "events/pool_party/pool_machine.h"
#include "events/pool_party/pool_party_rules.h"
#include "views/cells/cell_reward.h"
#include "views/claim_button.h"

namespace {
// One row of the mission list, filled anew on each refresh. A claim is measured against the
// machine on the screen, not against the saved board.
class ElementPoolPartyMission : public Component {
public:
  void Show(const PoolPartyMissionPrize& mission) {
    txRequire->text = Format("{0:n0}", mission.require);
    ShowAmount(*txFlowers, mission.itemBonus);
    ShowAmount(*txBallRed, mission.redBalls);
    ShowAmount(*txBallRainbow, mission.rainbowBalls);
    bonusRewards->object.SetShown(!mission.bonusRewards.empty());
    // There is room for one bonus, so only the first is shown.
    if (!mission.bonusRewards.empty()) bonusRewards->Load(mission.bonusRewards.front());
    // The button keeps a reference to the mission, so Show needs an entry that outlives the row,
    // never a temporary.
    btClaim->Show(PoolPartyRules().StateOf(mission), [&mission] { Claim(mission); });
  }
  FIELDS(txRequire, txFlowers, txBallRed, txBallRainbow, bonusRewards, btClaim)

private:
  Ref<Text> txRequire, txFlowers, txBallRed, txBallRainbow;
  Ref<CellReward> bonusRewards;
  Ref<ClaimButton> btClaim;

  static void ShowAmount(Text& label, int amount) {
    label.text = Format("{0:n0}", amount);
    // An amount of 0 hides the parent and everything in it, not just the number.
    label.object.Parent()->SetShown(amount > 0);
  }

  static void Tell(const std::string& text) { UIManager::Instance()->ShowToastMessage(text, false); }

  static void Claim(const PoolPartyMissionPrize& mission) {
    // Needs a machine that is shown. Balls still waiting to drop are counted too, so claims made
    // in quick succession cannot overlook each other's balls.
    const int balls = int(FindShown<PoolMachine>()->GetRemainingBalls().size());
    DebugCustom::LogFormat("RemainingBalls={0}", balls);
    // Two red and one rainbow ball are announced as 3. A mission that brings no balls is claimed
    // without a message.
    const int added = mission.redBalls + mission.rainbowBalls;
    if (!PoolPartyRules().ClaimMissionPrize(mission, balls))
      Tell(Localize("Your pool can not have more than {0} balls", EventPoolPartyData::MAX_BALL_IN_POOL));
    else if (added > 0)
      Tell(Localize("New balls in the machine: {0}", added));  // they fall behind all that shows now
  }
};
COMPONENT(ElementPoolPartyMission)

class PopupPoolPartyMission : public BaseUI {
public:
  FIELDS_OF(BaseUI, txTotalDraws, groupElements)
  void OnEnable() override {
    // Flowers, draws and claims all change what the rows show, so the whole list is redrawn
    // instead of single rows.
    Listen(EventID::EventItemChanged, *this, [this] { Refresh(); });
    Refresh();
  }

private:
  Ref<Text> txTotalDraws;
  Ref<Cells> groupElements;

  void Refresh() {
    const PoolPartyRules rules;
    // The draws are the progress that the required numbers below are to be read against.
    txTotalDraws->text = Localize("Total Draws: {0}", int(rules.run.totalDraws));
    groupElements->Show<ElementPoolPartyMission>(
        rules.data.missionPrizes,
        [](ElementPoolPartyMission& row, const PoolPartyMissionPrize& mission) { row.Show(mission); });
  }
};
COMPONENT(PopupPoolPartyMission)
}  // namespace
