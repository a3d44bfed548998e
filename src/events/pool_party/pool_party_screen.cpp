// The pool party around its machine: ui/ui_event_pool_party.
#include "core/feature.h"
#include "core/ui/ui_manager.h"
#include "events/pool_party/pool_machine.h"
#include "events/pool_party/pool_party_prizes.h"
#include "events/pool_party/pool_party_rules.h"
#include "events/shared/event_goods.h"
#include "events/shared/event_screen.h"
#include "events/shared/lottery.h"
#include "views/cells/cell_reward.h"

namespace {
// Turns taps into calls on the rules and the machine, and redraws itself from what the machine
// reports. It makes a PoolPartyRules whenever it needs one, as that merely refers to the table and
// the player's record. A play goes from ClickBtPlay through Draw to the machine's Play, and the
// machine's signals bring the counts and buttons up to date afterwards.
class LEventPoolParty : public EventScreen {
public:
  FIELDS_OF(EventScreen, pool, popupPrizes, popupLotteryCards, popupMission, AS(specialPrizes, "specialPrize"),
            btSpecialPrizes, btPrizes, btMissions, btShop, btCheckIn, btFillPool, btPlay, txBallRainbow, txBallRed,
            txBallYellow, txBallBlue, objHand)

  void OnCreate() override {
    EventScreen::OnCreate();
    btSpecialPrizes->clicked.Connect(*this, [this] { popupPrizes->Open(PopupEventPoolPartyPrizeTab::Lottery); });
    btPrizes->clicked.Connect(*this, [this] { popupPrizes->Open(PopupEventPoolPartyPrizeTab::Ticket); });
    btMissions->clicked.Connect(*this, [this] { popupMission->object.Show(); });
    LeadToShop(btShop);
    WaitForMove(
        {btBack, btGuide, btBuyItem, btSpecialPrizes, btPrizes, btMissions, btShop, btCheckIn, btFillPool, btPlay});
    btFillPool->clicked.Connect(*this, [this] {
      if (IsBusy()) return;
      pool->FillPool();
      CheckButtons();
    });
    btPlay->clicked.Connect(*this, [this] { ClickBtPlay(); });
    pool->counted.Connect(*this, [this] { SetTextRemainingBalls(); });
    pool->rested.Connect(*this, [this] { CheckButtons(); });
    pool->lotteryDrawn.Connect(*this, [this](int number) { popupLotteryCards->Open(number); });

    const PoolPartyRules rules;
    // The row of cells and the table may differ in length, so the shorter one ends the loop.
    for (std::size_t i = 0; i < std::min(specialPrizes.size(), rules.data.lotteryPrizes.size()); ++i)
      specialPrizes[i]->Load(rules.data.lotteryPrizes[i].reward, false);
    // Comes after the signals are connected, so that a count sent while the balls load reaches the
    // texts.
    pool->LoadProgression();
    CheckButtons();
  }

  void OnStart() override {
    // The flower was spent before, but PayBall was not reached. LoadProgression has run in
    // OnCreate by now, so the machine can give the missing ball without taking another flower.
    if (PoolPartyRules().run.isBallOwed) pool->GiveOwedBall();
  }

  void CheckNotify() override {
    EventScreen::CheckNotify();
    const PoolPartyRules rules;
    btPrizes->object.Part("objNotify").SetShown(rules.IsAnyPrizeWaiting());
    btMissions->object.Part("objNotify").SetShown(rules.IsAnyMissionReady());
  }

private:
  Ref<PoolMachine> pool;
  Ref<PopupEventPoolyPartyPrizes> popupPrizes;
  Ref<PopupLotteryCards> popupLotteryCards;
  Ref<BaseUI> popupMission;
  std::vector<Ref<CellReward>> specialPrizes;
  Ref<Button> btSpecialPrizes, btPrizes, btMissions, btShop, btCheckIn, btFillPool, btPlay;
  Ref<Text> txBallRainbow, txBallRed, txBallYellow, txBallBlue;
  Ref<Object> objHand;
  bool isNotifyNoRainbow = false;  // he has said that he plays on without one

  bool IsBusy() const override { return pool->IsAnimating(); }
  bool IsShopWaiting() const override { return !PoolPartyRules().run.shopItems.Has(0); }  // the free flowers
  std::vector<Ref<BaseUI>> BackChain() const override {
    return {*popupPrizes, *popupLotteryCards, popupMission, popupShop, popupGuide};
  }

  int CountBalls(PoolBallType type) const { return int(std::ranges::count(pool->GetRemainingBalls(), type)); }

  void SetTextRemainingBalls() {
    txBallBlue->text = Format("{0}", CountBalls(PoolBallType::Blue));
    txBallYellow->text = Format("{0}", CountBalls(PoolBallType::Yellow));
    txBallRed->text = Format("{0}", CountBalls(PoolBallType::Red));
    txBallRainbow->text = Format("{0}", CountBalls(PoolBallType::Rainbow));
  }

  void CheckButtons() {
    const int balls = int(pool->GetRemainingBalls().size());
    // A rainbow ball still inside keeps the fill away even when there is room: 12 balls with it
    // show just the play button, 12 without it show both.
    btFillPool->object.SetShown(balls < EventPoolPartyData::MAX_BALL && CountBalls(PoolBallType::Rainbow) == 0);
    objHand->SetShown(balls == 0);
    btPlay->object.SetShown(balls > 0);
  }

  void ClickBtPlay() {
    if (IsBusy()) return;
    if (ItemsHeld() <= 0) return OfferMoreItems();
    if (!isNotifyNoRainbow && CountBalls(PoolBallType::Rainbow) == 0) return AskWithoutRainbow();
    // The flower is spent and the debt saved before the animation begins, so closing the game
    // halfway costs no ball.
    PoolPartyRules().Draw();
    ReloadItems();
    pool->Play();
  }

  void AskWithoutRainbow() {
    UIManager::Instance()->ShowNotice({.content = "There are no special items left.\nDo you want to continue?",
                                       .type = PopupNoticeType::YesNo,
                                       .yes = WhileOpen(*this, [this] {
                                         // Set before trying again, or ClickBtPlay would ask the
                                         // same question once more. The second try repeats the
                                         // other checks, as things may have changed while the
                                         // notice was open.
                                         isNotifyNoRainbow = true;
                                         ClickBtPlay();
                                       })});
  }
};
COMPONENT(LEventPoolParty)

const Feature kPoolParty("ui_event_pool_party", {.hasDot = [] {
                           // Works from the tables and the player's record, so the dot doesn't
                           // need the screen to exist.
                           const PoolPartyRules rules;
                           return IsAnythingLeft(GameEvent::POOL_PARTY) || rules.IsAnyPrizeWaiting() ||
                                  rules.IsAnyMissionReady();
                         }});
}  // namespace
