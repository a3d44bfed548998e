// The bingo board with its extras: ui/ui_event_bingo.
#include <numbers>

#include "core/event_dispatcher.h"
#include "core/feature.h"
#include "core/ids/event_id.h"
#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "engine/ui/widget_sound.h"
#include "events/bingo/bingo_rules.h"
#include "events/shared/event_goods.h"
#include "events/shared/event_screen.h"
#include "events/shared/lottery.h"
#include "views/cells/cell_milestone.h"

namespace {
// One card of the board, with a closed and an open side of which one shows.
class BingoBlock : public Component {
public:
  void Reload(const BingoBlockData& block) {
    cellReward->Load({ItemType::EVENT_BINGO_TOKEN_EXCHANGE_REWARD, block.tokens}, false);
    cellReward->object.Get<Image>().sprite = Face(block.tokens);
    ShowSide(block.isOpened);
  }

  static constexpr float kHalfTurn = .25f;  // seconds
  // Turns the card from closed to open, and posts CardBingoFlipDone at its end. A play with two
  // cards therefore posts it twice.
  void Flip() {
    constexpr float kLift = .18f;
    const auto turn = [this](float part) {
      const float radians = part * std::numbers::pi_v<float>, lifted = 1 + kLift * std::sin(radians);
      // The width follows the cosine: 1 at the start, 0 halfway, 1 at the end. The absolute value
      // keeps the open face from being mirrored. The lift peaks halfway at 1.18.
      rect->scale = {std::abs(std::cos(radians)) * lifted, lifted};
      // The sides change just after the card is seen edge-on, so the swap doesn't show.
      ShowSide(part > .5f);
    };
    Animate(*rect, kHalfTurn, turn, {.ease = Ease::LINEAR, .done = [] { PostEvent(EventID::CardBingoFlipDone); }});
  }

  FIELDS(rect, groupClosed, groupOpened, cellReward)

private:
  Ref<Object> rect, groupClosed, groupOpened;
  Ref<CellReward> cellReward;

  void ShowSide(bool isOpened) {
    groupClosed->SetShown(!isOpened);
    groupOpened->SetShown(isOpened);
    // An open card no longer catches taps.
    object.Get<Area>().catchesTaps = !isOpened;
  }
  static std::string Face(int tokens) {
    // Tested from the highest down, so 50 is elite and 20 rare; the dealt amounts 10, 20, 50 and
    // 200 get one colour each.
    const char* color = tokens >= 200 ? "legendary" : tokens >= 50 ? "elite" : tokens >= 20 ? "rare" : "common";
    return Format("bingo/face?color={0}", color);
  }
};
COMPONENT(BingoBlock)

class BingoExtraReward : public Component {
public:
  void Reload(const EventBingoExtraData& extra, RewardState state, Action take) {
    milestone->Show(extra.reward, extra.requirements, state, std::move(take));
    // A special extra draws a number, so the usual reward cell makes way for its own picture.
    milestone->object.Part("cellReward").SetShown(!extra.specialReward);
    objSpecial->SetShown(extra.specialReward);
  }
  FIELDS(milestone, objSpecial)

private:
  Ref<CellMilestone> milestone;
  Ref<Object> objSpecial;
};
COMPONENT(BingoExtraReward)

class LEventBingo : public EventScreen {
public:
  std::string sfxFlip, sfxBingo;
  FIELDS_OF(EventScreen, sfxFlip, sfxBingo, popupLotteryCards, popupTokenExchange, popupLottery, btReplay, txTurns,
            txTokens, btTokenExchange, btLottery, AS(blocks, "card"), AS(bingLines, "line"), objBingo, extraBingoCells)

  void OnCreate() override {
    EventScreen::OnCreate();
    // LoadProgression reads every place with at(), so a board has to exist before the first one is
    // shown.
    BingoRules().ValidateBoard();
    for (int index = 0; index < int(blocks.size()); ++index)
      Card(index).object.Get<Button>().clicked.Connect(*this, [this, index] { OnClickCard(index); });
    btReplay->clicked.Connect(*this, [this] { ClickBtReplay(); });
    btTokenExchange->clicked.Connect(*this, [this] { popupTokenExchange->object.Show(); });
    btLottery->clicked.Connect(*this, [this] { popupLottery->object.Show(); });
  }

  void OnEnable() override {
    EventScreen::OnEnable();
    // The two cards of a play start together. Waiting for the end of the frame lets both finish
    // before the board is checked.
    Listen(EventID::CardBingoFlipDone, *this, [this] { AtEndOfFrame([this] { OnCardFlipDone(); }); });
    LoadProgression();
  }

  void CheckNotify() override {
    EventScreen::CheckNotify();
    btLottery->object.Part("objNotify").SetShown(BingoRules().GetReadyLotteryTickets() > 0);
  }

private:
  Ref<PopupLotteryCards> popupLotteryCards;
  Ref<BaseUI> popupTokenExchange, popupLottery;
  Ref<Button> btReplay, btTokenExchange, btLottery;
  Ref<Text> txTurns, txTokens;
  Ref<Object> objBingo;
  std::vector<Ref<BingoBlock>> blocks;
  // By line number, in the order of the rules' lines: rows, columns, then diagonals.
  std::vector<Ref<Object>> bingLines;
  Ref<Cells> extraBingoCells;
  static constexpr float kCheering = 2;  // seconds
  // Blocks further cards from the tap until the first flip is handled.
  bool isCardFlipping = false;
  std::vector<int> lastBingoLines;  // before the card that is being turned

  BingoBlock& Card(int index) const { return *blocks.at(std::size_t(index)); }

  std::vector<Ref<BaseUI>> BackChain() const override {
    return {popupShop, popupGuide, *popupLotteryCards, popupTokenExchange, popupLottery};
  }

  void ReloadItems() override {
    EventScreen::ReloadItems();
    txTokens->text = Format("{0:n0}", int(BingoRules().run.tokens));
  }

  void LoadProgression() {
    // A flip that was cut off may never report its end, and the flag would then lock the board.
    isCardFlipping = false;
    for (int index = 0; index < int(blocks.size()); ++index) Card(index).Reload(BingoRules().run.blocks.at(index));
    CheckBingo();
  }

  void CheckBingo() {
    const BingoRules rules;
    txTurns->text = Localize("Remaining Turns: <color=yellow>{0}/{1}</color>", int(rules.run.turns),
                             EventBingoData::MAX_TURNS_PER_BOARD);
    // The parent is hidden, and with it whatever surrounds the button.
    btReplay->object.Parent()->SetShown(rules.IsBoardResetable());
    extraBingoCells->Show<BingoExtraReward>(rules.data.extraRewards,
                                            [&](BingoExtraReward& cell, const EventBingoExtraData& extra, int index) {
                                              cell.Reload(extra, rules.StateOfExtra(index), [this, index] {
                                                // The action runs long after this method has
                                                // returned, so it makes its own rules and doesn't
                                                // capture the local ones.
                                                ShowNumber(BingoRules().ClaimExtraReward(index));
                                                CheckBingo();
                                              });
                                            });
  }

  void OnClickCard(int index) {
    BingoRules rules;
    // The tap then goes on, and counts for the new board.
    if (rules.ValidateBoard()) LoadProgression();  // a new run has begun since he came
    if (isCardFlipping || rules.run.blocks.at(index).isOpened) return;
    if (ItemsHeld() <= 0) return OfferMoreItems();
    // Must be taken before Play, or the new lines couldn't be told from the old ones.
    lastBingoLines = rules.GetCompletedLines();
    // Play has already opened, paid and saved; the flips merely show it. If they are cut off,
    // nothing is lost.
    for (const int turned : rules.Play(index)) {
      isCardFlipping = true;
      Card(turned).Flip();
    }
    if (rules.GetCompletedLines() != lastBingoLines)  // from now on: nothing he opens meanwhile may hide it
      UIManager::Instance()->ActiveShield(true, BingoBlock::kHalfTurn + kCheering);
    ReloadItems();
    PlayWidgetSound(sfxFlip);
  }

  void OnCardFlipDone() {
    // The first report clears the flag and goes on, the second finds it cleared and stops here.
    if (!std::exchange(isCardFlipping, false)) return;  // the second card of the play
    std::vector<Ref<Object>> lights;
    for (const int line : BingoRules().GetCompletedLines())
      if (std::ranges::count(lastBingoLines, line) == 0) lights.push_back(bingLines.at(std::size_t(line)));
    // Without a new line the extras and turns are brought up to date at once, otherwise when the
    // cheering is over.
    if (lights.empty()) return CheckBingo();

    lights.push_back(objBingo);
    for (const Ref<Object>& light : lights) light->Show();
    PlayWidgetSound(sfxBingo);
    // Takes its own copy of the lights, as the local list is gone by then.
    After(kCheering, [this, lights] {
      for (const Ref<Object>& light : lights) light->Hide();
      CheckBingo();
    });
  }

  void ClickBtReplay() {
    // If the board can't be replaced yet, Replay gives 0, no popup opens and the same board is
    // loaded again.
    ShowNumber(BingoRules().Replay());
    LoadProgression();
    PlayWidgetSound("sfx_card_deal");
  }

  void ShowNumber(int number) {
    // 0 means that no number was drawn.
    if (number > 0) popupLotteryCards->Open(number);
  }
};
COMPONENT(LEventBingo)

const Feature kBingo("ui_event_bingo", {.hasDot = [] {
                       // The dot also stays for a drawn number whose prize hasn't been claimed.
                       return IsAnythingLeft(GameEvent::BINGO) || BingoRules().GetReadyLotteryTickets() > 0;
                     }});
}  // namespace
