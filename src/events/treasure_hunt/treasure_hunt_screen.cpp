// The treasure hunt's board: ui/ui_event_treasure_hunt.
#include "core/feature.h"
#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "core/ping_manager.h"
#include "core/ui/ui_manager.h"
#include "engine/ui/widget_sound.h"
#include "events/shared/event_goods.h"
#include "events/shared/event_screen.h"
#include "events/shared/event_wallet.h"
#include "events/treasure_hunt/treasure_hunt_rules.h"
#include "events/treasure_hunt/treasure_shuffle.h"
#include "views/card_choice.h"
#include "views/cells/cell_reward.h"

namespace {
// What a prize has become when it was paid, so that random fragments tell whose they are. One that has become several
// things shows as it was promised.
const RewardData& AsReceived(const RewardData& promised, const std::vector<RewardData>& received) {
  // Exactly one thing received takes the place of the promise. None or several leave the promised
  // reward on show.
  return received.size() == 1 ? received.front() : promised;
}

// A square's one picture can't show several things, as random stones of different kinds.
std::string TextIfSeveral(const std::vector<RewardData>& received) {  // empty when it can
  std::string text;
  if (received.size() < 2) return text;
  // Each thing gets a line of its own, as "+5 ..." and below it "+3 ...". The break comes before
  // every line but the first.
  for (const RewardData& reward : received)
    text += Format("{0}+{1:n0} {2}", text.empty() ? "" : "\n", reward.quantity, reward.GetName());
  return text;
}

// One square of the board. It keeps no state of its own: Reset() gives it the closed look, and
// SetReward() shows what LoadProgression() or ShowOpening() found for it.
class ElementTreasureHunt : public Component {
public:
  void Reset() {
    cellReward->object.Hide();
    objUltimate->Hide();
  }
  void SetReward(const RewardData& reward, bool isUltimateReward) {
    cellReward->object.Show();
    cellReward->Load(reward);
    objUltimate->SetShown(isUltimateReward);
  }
  FIELDS(cellReward, objUltimate)

private:
  Ref<CellReward> cellReward;
  Ref<Object> objUltimate;
};
COMPONENT(ElementTreasureHunt)

class LEventTreasureHunt : public EventScreen {
public:
  std::string sfxOpenNormal, sfxOpenUltimate;
  FIELDS_OF(EventScreen, sfxOpenNormal, sfxOpenUltimate, wallet, txNotePlay, txNoteReset, txMedalReset,
            cellUltimateReward, btUltimateReward, btRewardList, btBegin, btReset, btMedalAcquisition, fxShuffle,
            fxOpenBlock, prizeBurst, groupElements, AS(elements, "square"), popupRewards)

  void OnCreate() override {
    EventScreen::OnCreate();
    for (const Ref<Button>& button : {btUltimateReward, btRewardList})
      button->clicked.Connect(*this, [this] { popupRewards->object.Show(); });
    LeadToShop(btMedalAcquisition);
    btBegin->clicked.Connect(*this, [this] { ShuffleBoard(); });
    btReset->clicked.Connect(*this, [this] { ClickBtReset(); });
    InitElements();
  }

  void OnEnable() override {
    EventScreen::OnEnable();
    // Taps and an opening from the last visit are forgotten. Nothing paid is lost, since
    // OpenBlock() saves before anything is shown and LoadProgression() draws the board from the
    // save.
    awaited.clear();
    isOpening = false;
    LoadProgression();
  }

private:
  static constexpr char NOTE_PLAY[] =
      "Consume <color=yellow>{0} medals</color> and select a square to seek out the <color=yellow>Ultimate "
      "Rewards</color>.";
  static constexpr char NOTE_FOUND[] =
      "Spend <color=yellow>{0} medals</color> and pick a square. Each one hides a reward.";
  static constexpr char NOTE_RESET[] =
      "You can reset the Ultimate Rewards by paying with <color=yellow>{0} medals</color>.";
  static constexpr char NOTE_FREE_RESET[] = "You can now reset the Ultimate Rewards for <color=yellow>free</color>.";
  Ref<EventWallet> wallet;
  Ref<Text> txNotePlay, txNoteReset, txMedalReset;
  Ref<CellReward> cellUltimateReward;
  Ref<Button> btUltimateReward, btRewardList, btBegin, btReset, btMedalAcquisition;
  Ref<TreasureShuffle> fxShuffle;
  Ref<Clips> fxOpenBlock;
  Ref<Particles> prizeBurst;
  Ref<Grid> groupElements;
  Ref<BaseUI> popupRewards;
  // The place in this list is the number of the square, in places and in the rules' claimedRewards
  // too. Reordering the squares would move rewards that were already found.
  std::vector<Ref<ElementTreasureHunt>> elements;
  std::vector<Vec2> places;  // of the squares
  std::vector<int> awaited;  // squares that were tapped, until they open: a thumb is quicker than the shovel
  bool isOpening = false;    // from the question for a network until the find was seen

  std::vector<Ref<BaseUI>> BackChain() const override { return {popupGuide, popupRewards, popupShop}; }

  void InitElements() {
    // The positions read below are those that the grid gives its squares, so it must arrange them
    // first.
    groupElements->Arrange();
    for (int square = 0; const Ref<ElementTreasureHunt>& element : elements) {
      places.push_back(element->object.position);
      // The number is captured by value, so each button keeps its own while the loop counts on.
      element->object.Get<Button>().clicked.Connect(*this, [this, square] { OnClickElement(square); });
      ++square;
    }
  }

  void ReloadItems() override {
    const TreasureHuntRules rules;
    wallet->Reload();
    PurseLabel().text = Format(rules.CanPayOpening() ? "{0:n0}" : "<color=red>{0:n0}</color>", ItemsHeld());
    // Cost 0 stands for "the ultimate was found", as ResetCost() drops to 0 then. The note no
    // longer lures with the ultimate, and the reset is offered for free.
    const bool isFound = rules.ResetCost() == 0;
    txNotePlay->text = rules.IsAllOpen() ? Localize("This board is finished")
                                         : Localize(isFound ? NOTE_FOUND : NOTE_PLAY, rules.data.medalOpen);
    txMedalReset->text = Format("{0:n0}", rules.ResetCost());
    txNoteReset->text = isFound ? Localize(NOTE_FREE_RESET) : Localize(NOTE_RESET, rules.ResetCost());
  }

  void LoadProgression() {
    const TreasureHuntRules rules;
    // The parts fall into two sets that are never shown together: these belong to a board, the
    // next ones to the wait for a new board.
    for (Object* part : {&cellUltimateReward->object, &btReset->object, &txNoteReset->object, &groupElements->object})
      part->SetShown(rules.HasBoard());
    for (Object* part : {&fxShuffle->object, &btBegin->object}) part->SetShown(!rules.HasBoard());
    fxOpenBlock->object.Hide();
    for (const Ref<ElementTreasureHunt>& element : elements) element->Reset();
    if (!rules.HasBoard()) return;

    const RewardData* ultimate = rules.RewardAt(EventTreasureHuntData::kUltimate);
    // A saved ultimate that the table doesn't have leaves RewardAt() empty. Another one is then
    // drawn for display, and the run isn't changed by it.
    cellUltimateReward->Load(
        ultimate ? *ultimate : rules.data.ultimateRewards.at(std::size_t(rules.GetRandomUltimateRewardIndex())), false);
    // Entries whose reward the table lacks, or whose square the screen lacks, are passed over, and
    // such a square keeps its closed look.
    for (const auto& [square, index] : rules.run.claimedRewards)
      if (const auto reward = rules.FoundAt(int(square)); reward && std::size_t(square) < elements.size())
        elements[std::size_t(square)]->SetReward(*reward, index == EventTreasureHuntData::kUltimate);
  }

  // ---- opening a square
  void OnClickElement(int square) {
    // Tapping a square twice queues it twice. OpenBlock() refuses the second one without taking
    // medals, and the queue moves on.
    awaited.push_back(square);
    if (!isOpening) OpenNext();
  }

  // The queue runs in a circle: OpenNext() asks for the network, OpenAwaited() opens the first
  // square in line, and ShowOpening() calls OpenNext() again after a pause. isOpening stays true
  // all the way round, so taps meanwhile only join the queue, and it ends here when the queue is
  // empty or the medals run out.
  void OpenNext() {
    isOpening = false;
    if (awaited.empty()) return;
    // Asked before each square, since the one before may have used up the medals. The remaining
    // taps are dropped, so the message comes once and not for every tap.
    if (!TreasureHuntRules().CanPayOpening()) {
      awaited.clear();
      return UIManager::Instance()->ShowToastMessage("Not enough medals");
    }
    isOpening = true;
    PingManager::Instance()->Ask(WhileOpen(*this, [this](bool isOnline) {
      // Offline nothing is opened: with the queue empty, OpenAwaited() goes back to OpenNext(),
      // which clears isOpening and lets new taps through.
      if (!isOnline) awaited.clear();
      OpenAwaited();
    }));
  }

  void OpenAwaited() {
    if (awaited.empty()) return OpenNext();
    const int square = awaited.front();
    // Removed before the opening is tried, so a square that is refused can't hold up the queue.
    awaited.erase(awaited.begin());
    const auto found = TreasureHuntRules().OpenBlock(square);
    found ? ShowOpening(std::size_t(square), *found) : OpenNext();
  }

  // The square is already paid and saved when this runs, and only the showing is left. Leaving the
  // screen halfway costs the player nothing but the sight of it.
  void ShowOpening(std::size_t square, const TreasureFound& found) {
    constexpr float kUntilCounted = .7f, kTimeToAdmire = 2;
    const float seconds = found.isUltimate ? 1 : .5f;
    // A chest of gear is shown as the chest, even when a single piece came out of it. Other
    // rewards show what they became.
    const bool isWrapped = found.reward.type == ItemType::GEARS_CHEST;
    elements[square]->SetReward(isWrapped ? found.reward : AsReceived(found.reward, found.received), found.isUltimate);
    fxOpenBlock->object.Hide();
    fxOpenBlock->object.position = places[square];
    fxOpenBlock->object.Show();
    fxOpenBlock->Play(found.isUltimate ? "open ulti" : "open 1");
    PlayWidgetSound(sfxOpenNormal);
    prizeBurst->object.position = places[square];
    if (found.isUltimate) {
      // Squares tapped before the ultimate appeared are not opened, so no medals go on them
      // without a fresh tap.
      awaited.clear();
      UIManager::Instance()->ActiveShield(true, seconds);
    }
    // An ordinary square lets the next one start after .5 seconds, before its own count at .7. In
    // a quick row the second square can thus already be opening when the first one is counted.
    After(found.isUltimate ? kTimeToAdmire : seconds, [this, isUltimate = found.isUltimate] {
      if (isUltimate) awaited.clear();  // of who tapped on before he saw it
      OpenNext();
    });
    After(kUntilCounted, [this, isUltimate = found.isUltimate, several = TextIfSeveral(found.received)] {
      // Must come before the text of several things, because ReloadItems() writes txNotePlay
      // itself and would wipe it. On a finished board its note stays.
      ReloadItems();
      if (!several.empty() && !TreasureHuntRules().IsAllOpen())
        txNotePlay->text = several;  // until the next square: a message would lie over them
      if (!isUltimate) return;
      PlayWidgetSound(sfxOpenUltimate);
      prizeBurst->Play();
    });
    if (found.isUltimate) Celebrate(found);
  }

  // What he has opened square after square for. A card asks him to choose. He sees it also when he has left meanwhile.
  static void Celebrate(const TreasureFound& found) {
    constexpr float kTimeToAdmire = 1.5f;
    // The find is captured by value, as the one passed in is gone long before the timer fires. At
    // 1.5 seconds this comes ahead of the 2 seconds after which the queue goes on.
    UIManager::Instance()->After(kTimeToAdmire, [found] {
      // The choice is opened with the type and quantity of the promised reward, while other prizes
      // are shown as they were received.
      if (IsChoiceCard(found.reward.type)) return ShowCardChoice(found.reward.type, found.reward.quantity);
      ShowRewards(found.received, {.held = kCelebrated});
    });
  }

  // ---- a new board
  void ShuffleBoard() {
    awaited.clear();
    btBegin->object.Hide();
    PlayWidgetSound("sfx_card_deal");
    // The board is set up when the shuffle has ended. Until then none is saved, so a screen that
    // is opened anew before that offers btBegin again.
    fxShuffle->Play(places, [this] {
      TreasureHuntRules().SetUpBoard();
      LoadProgression();
    });
  }

  void ClickBtReset() {
    const TreasureHuntRules rules;
    // Spares the player a question he can't say yes to. The rules check the medals once more when
    // he has answered.
    if (ItemsHeld() < rules.ResetCost()) return UIManager::Instance()->Refuse("Not enough medals");
    std::string content = Localize("The board will be reset and you will get random Ultimate Reward.");
    if (!rules.IsAllOpen()) content += "\n" + Localize("The rewards in squares that are still closed will be lost.");
    UIManager::Instance()->ShowNotice({.content = content,
                                       .type = PopupNoticeType::YesNo,
                                       .isLocalizeContent = false,
                                       .yes = WhileOpen(*this, [this] { ResetBoard(); })});
  }

  void ResetBoard() {
    if (!TreasureHuntRules().ResetBoard()) return;
    // Comes before ShuffleBoard(), since without a board it shows btBegin, which the shuffle then
    // hides. The other way round the button would stand over the running shuffle.
    LoadProgression();
    ShuffleBoard();
    // Brings the purse and the notes in line with the medals just paid and with the emptied board.
    ReloadItems();
  }
};
COMPONENT(LEventTreasureHunt)

const Feature kTreasureHunt("ui_event_treasure_hunt", {.hasDot = [] {
                              return IsAnythingLeft(GameEvent::TREASURE_HUNT_6X6, TreasureHuntRules().data.medalOpen);
                            }});
}  // namespace
