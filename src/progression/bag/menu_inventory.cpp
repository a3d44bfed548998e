// The bag: items to use, gears to forge, gemstones to combine. What is chosen shows below with what can be done.
#include <algorithm>

#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "data/goods/gemstone_data.h"
#include "data/user_data.h"
#include "progression/artifacts/artifact_popups.h"
#include "progression/bag/bag.h"
#include "views/cells/cell_choice.h"
#include "views/gear_info.h"

namespace {
// Three tabs list the stock, and the panel below shows the chosen thing with its action on
// `btAct`. Refresh is the centre: it reads the page's list again, finds out where the choice has
// gone, redraws the cells and calls ShowChosen. That settles which action is meant and lets
// ShowAction set up the button. A new tab, a tap on a thing, the events listened for and a
// finished action all lead back to Refresh.
class MenuInventory : public BaseUI {
public:
  FIELDS_OF(BaseUI, tabItems, tabGears, tabGemstones, things, textNone, chosenThing, chosenCell, textName, textAbout,
            amount, count, textCount, btMost, btAct, btInfo, results, btArtifacts)

  void OnCreate() override {
    pages = {{tabItems, ItemsInBag}, {tabGears, GearsInBag}, {tabGemstones, GemstonesInBag}};
    for (const Page& page : pages)
      page.tab->changed.Connect(*this, [this](bool isOn) {
        // Acts only on the tab that comes on, not on the one that goes off.
        if (!isOn) return;
        things->object.Get<Scroll>().SetOffset(0);
        Choose(0);
        // Choose has just marked the choice as his own, which the first thing of a newly opened
        // tab is not. So this has to come after it.
        isHisChoice = false;
      });
    count->step = 1;
    count->changed.Connect(*this, [this](float) { textCount->text = Format("x{0:n0}", int(count->Value())); });
    btMost->clicked.Connect(*this, [this] { count->Set(count->most); });
    // Only gears have a gearDetail, and ShowChosen shows this button for them alone.
    btInfo->clicked.Connect(*this, [this] { ShowGearInfo({.id = Chosen().gearDetail.value().id, .canSell = true}); });
    btArtifacts->clicked.Connect(*this, OpenArtifactGallery);
    // These come from outside `btAct`, or may come later than its tap. Forging and combining need
    // no event here, as the button's own handler refreshes.
    Listen({EventID::SellGear, EventID::UseRewardChoice, EventID::SummonArtifact, EventID::ClaimArtifactGuarantee,
            EventID::LevelUpArtifact},
           *this, [this] {
             // A hidden bag can skip this, since OnEnable refreshes when it shows again.
             if (object.Shown()) Refresh();
           });
  }
  void OnEnable() override {
    // A rest begun before the bag was hidden must not hold the button back now.
    restsUntil = 0;
    Refresh();
    CheckNotify();
  }
  void CheckNotify() override {
    btArtifacts->object.Part("notify").SetShown(User().artifacts.IsNotifyExchangeFragment());
    // As the bag's button does. What can be forged or combined may as well be kept.
    tabItems->object.Part("notify").SetShown(std::ranges::any_of(ItemsInBag(), IsWaitingForUse));
    // Tells whether another action has become the first payable one. If none could be paid, action
    // 0 is shown; once the second can be paid, 1 differs from 0 and the bag is redrawn. An action
    // he has chosen himself stays.
    const bool canPayAnother =
        chosenAction == kFirstPayable && !listed.empty() && FirstPayable(ActionsFor(Chosen())) != shownAction;
    // Above the bag he has opened a chest or bought gold.
    if (canPayAnother || ToText(ThingsOfPage()) != ToText(listed)) Refresh();
  }

private:
  struct Page {
    Ref<Toggle> tab;
    std::vector<RewardData> (*list)();
  };
  Ref<Toggle> tabItems, tabGears, tabGemstones;
  Ref<Cells> things, results;
  Ref<Text> textNone, textName, textAbout, textCount;
  Ref<Object> chosenThing, amount;
  Ref<CellPicture> chosenCell;
  Ref<Slider> count;
  Ref<UpgradeButton> btAct;
  Ref<Button> btMost, btInfo, btArtifacts;
  std::vector<Page> pages;
  // The stock as last drawn. `chosen` is a place in it, and CheckNotify compares it with the
  // current stock.
  std::vector<RewardData> listed;
  int chosen = 0;                           // its place in the list
  static constexpr int kFirstPayable = -1;  // until he chooses another
  int chosenAction = kFirstPayable;
  // What `chosenAction` comes to for the thing shown. Unlike that one it is never kFirstPayable,
  // so it can serve as an index once there are actions.
  int shownAction = 0;
  bool isHisChoice = false;        // else it is whatever comes first
  std::optional<RewardData> made;  // just now
  double restsUntil = 0;           // real time; `btAct` is away, so that nobody taps on into something else

  // The list must not be empty: at() throws otherwise.
  const RewardData& Chosen() const { return listed.at(std::size_t(chosen)); }

  std::vector<RewardData> ThingsOfPage() const {
    // One tab has to be on whenever this runs, as the page found is dereferenced.
    return std::ranges::find_if(pages, [](const Page& one) { return one.tab->IsOn(); })->list();
  }

  static std::string Use(const RewardData& thing) {  // what `btAct` says
    const std::vector<BagAction> actions = ActionsFor(thing);
    // Things without an action share the empty label, so KeepChosen counts them as used in the
    // same way.
    return actions.empty() ? "" : actions.front().label;
  }

  static int FirstPayable(const std::vector<BagAction>& actions) {
    const auto isPayable = [](const BagAction& action) { return action.requirement().WhyNot().empty(); };
    const auto found = std::ranges::find_if(actions, isPayable);
    // Also 0 when nothing can be paid or there are no actions, so the list must be tested before
    // this is used as an index.
    return found == actions.end() ? 0 : int(found - actions.begin());
  }

  void Choose(int index) {
    chosen = index;
    chosenAction = kFirstPayable;
    restsUntil = 0;
    // With the old list empty, Refresh finds nothing to keep and skips KeepChosen, so the place
    // just set stands.
    listed.clear();
    isHisChoice = true;
    Refresh();
  }

  bool ChooseSame(const RewardData& wanted) {
    const auto isSame = [&](const RewardData& thing) { return IsSameItem(thing, wanted); };
    const auto same = std::ranges::find_if(listed, isSame);
    if (same == listed.end()) return false;
    chosen = int(same - listed.begin());
    return true;
  }

  // What was chosen stays so. When it is used up, what was made of it follows, else the nearest that is used in the
  // same way.
  void KeepChosen(const RewardData& before) {
    if (ChooseSame(before)) return;
    // From here on another thing will be chosen, and a place among the old thing's actions says
    // nothing about the new one's.
    chosenAction = kFirstPayable;
    if (made && ChooseSame(*made)) return;
    constexpr float kUntilSeen = 1;
    const int place = chosen;
    int nearest = -1;
    // Finds the smallest distance from the old place: with place 4 and matches at 2 and 5, 5 wins.
    // Of two equally near, the earlier stays, because only a strictly smaller distance replaces
    // it.
    for (int i = 0; i < int(listed.size()); ++i)
      if (Use(listed[std::size_t(i)]) == Use(before) &&
          (nearest < 0 || std::abs(i - place) < std::abs(nearest - place)))
        nearest = i;
    if (nearest >= 0) {
      chosen = nearest;
      return;
    }
    // Nothing is left that is used in the same way, so whatever moves into this place has another
    // action. The button stays away for a second, and AfterRest brings it back.
    restsUntil = Time::real + kUntilSeen;
    Start(AfterRest());
  }
  // Looks at `restsUntil` anew in each frame, so Choose can end the wait early by setting it to 0.
  Routine AfterRest() {
    while (!Time::Reached(Time::real, restsUntil)) co_await NextFrame();
    Refresh();
  }

  void Refresh() {
    // `chosen` is still a place in the old list, which is therefore kept until KeepChosen has
    // looked the thing up.
    const std::vector<RewardData> before = std::exchange(listed, ThingsOfPage());
    if (isHisChoice && std::size_t(chosen) < before.size()) KeepChosen(RewardData(before[std::size_t(chosen)]));
    // Good for one refresh only; a later one must not jump to something made long before.
    made.reset();
    // Place 5 in a list of 3 becomes 2. An empty list gives 0, not -1.
    chosen = std::clamp(chosen, 0, std::max(int(listed.size()) - 1, 0));
    things->Show<CellChoice>(listed, [this](CellChoice& cell, const RewardData& thing, int index) {
      cell.Load(thing, [this, index] { Choose(index); });
      cell.Highlight(index == chosen);
      cell.SetNotify(IsWaitingForUse(thing));
    });
    textNone->object.SetShown(listed.empty());
    chosenThing->SetShown(!listed.empty());
    if (!listed.empty()) ShowChosen();
  }

  void ShowChosen() {
    chosenCell->Show(LookOf(Chosen()));
    textName->text = Chosen().GetName(true);
    const bool isGear = Chosen().type == ItemType::GEARS;
    btInfo->object.SetShown(isGear);
    const std::vector<BagAction> actions = ActionsFor(Chosen());
    // The thing may now offer fewer actions than when he chose; a place past the end goes back to
    // the first payable one.
    if (chosenAction >= int(actions.size())) chosenAction = kFirstPayable;
    shownAction = chosenAction == kFirstPayable ? FirstPayable(actions) : chosenAction;
    const BagAction* action = actions.empty() ? nullptr : &actions[std::size_t(shownAction)];
    // Only gears can have several actions to choose from. For anything else the empty list clears
    // the cells.
    ShowResults(isGear ? actions : std::vector<BagAction>());
    textAbout->text = isGear ? TextOfForge(actions) : Chosen().GetDescription();
    if (Chosen().type == ItemType::GEMSTONE)
      textAbout->text +=
          "\n" + Localize("For heroes and turrets from level {0}",
                          GameData::staticData.gemstones->Find(Chosen().gemstoneDetail->id)->levelData->levelRequire);
    constexpr float kUsual = 25, kSmallest = 22, kTwoLines = 68;  // a third one just fits above the buttons
    // Back to full size each time, as the last text may have shrunk it. The loop then takes off 1
    // at a time, at most three times, until the text fits two lines or is down to 22.
    textAbout->size = kUsual;
    while (textAbout->size > kSmallest && textAbout->Size().y > kTwoLines) --textAbout->size;
    ShowAction(action);
  }

  static std::string TextOfForge(const std::vector<BagAction>& actions) {
    if (actions.empty()) return Localize("Nothing better can be forged from it.");
    std::string names;
    for (const BagAction& action : actions) names += (names.empty() ? "" : " / ") + action.result->GetName(true);
    return Localize("Three of a kind can be forged into {0}.", names);
  }

  void ShowResults(const std::vector<BagAction>& actions) {
    results->Show<CellChoice>(actions, [this](CellChoice& cell, const BagAction& action, int index) {
      cell.Load(action.result.value(), [this, index] {
        // The thing stays the same, so only the panel is drawn again and not the list.
        chosenAction = index;
        ShowChosen();
      });
      cell.Highlight(index == shownAction);
    });
  }

  void ShowAction(const BagAction* action) {
    constexpr float kAlone = -52;  // in the middle of its panel
    chosenThing->position.y = action || Chosen().type == ItemType::GEARS ? 0 : kAlone;
    btAct->object.SetShown(action && Time::Reached(Time::real, restsUntil));
    amount->SetShown(action && action->most > 1);
    // The button and the amount are already hidden at this point, so nothing of the last thing's
    // action stays in view.
    if (!action) return;
    count->SetRange(1, float(action->most));
    count->Set(1);  // what is used is gone: more only if he says so
    // Written here too, so that the text is right whether or not setting the count has reported a
    // change.
    textCount->text = Format("x{0:n0}", int(count->Value()));
    btAct->object.Part("label").Get<Text>().text = action->label;
    // The parts of the action are copied into the handler, because `action` points into a list
    // that ShowChosen drops when it returns, long before the tap.
    btAct->Sell(action->place, action->requirement, [this, act = action->act, result = action->result] {
      isHisChoice = true;
      chosenAction = shownAction;  // who taps on makes nothing worse
      // Set before `act`, which may post an event that refreshes the bag at once; KeepChosen reads
      // it then.
      made = result;
      act(int(count->Value()));
      Refresh();
    });
    btAct->Refresh();
  }
};
COMPONENT(MenuInventory)
}  // namespace
