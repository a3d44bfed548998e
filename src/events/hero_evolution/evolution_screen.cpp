/*
 * Runs a featured hero's screen: his portrait and grades, a list with one box for each step, the
 * time left and the dots. What depends on the hero alone is set up on creation; the rest is loaded
 * on each enabling and again on the events listened for. After the first load the list scrolls to
 * the step that matters now. Boxes and popups find the screen through Around and take their rules
 * from it, so heroId is the one thing they share. A claim changes the player's record, and the
 * event it causes brings the new state back through Reload.
 */
#include "events/hero_evolution/evolution_screen.h"

#include "core/event_dispatcher.h"
#include "core/home_arrival.h"
#include "core/ids/event_id.h"
#include "core/localize_manager.h"
#include "core/master_info.h"
#include "core/shown_numbers.h"
#include "core/ui/dot.h"
#include "core/ui/ui_manager.h"
#include "data/records/user_hero_data.h"
#include "data/units/factions.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"
#include "engine/base/json_text.h"
#include "events/shared/event_screen.h"
#include "progression/units/unit_upgrade.h"
#include "purchases/store_button.h"
#include "views/back_chain.h"
#include "views/cells/cell_reward.h"
#include "views/cells/cell_unit.h"
#include "views/cells/reward_details.h"

COMPONENT(LEventHeroEvolution)

namespace {
// What a step asks for, and how far the player's own hero is from it.
std::string AboutGrade(HeroID id, Quality needed) {
  const StaticUnitData& units = *GameData::staticData.units;
  const UserHero* hero = User().heroes.Find(id);
  const std::string asked =
      Localize("Two packages open once {0} has reached the grade {1}.", Localize(units.GetHeroData(id)->heroName),
               units.GetQualityData(needed).GetLabel());
  // A hero the player doesn't own counts as not there yet, and the text then tells of his
  // fragments instead.
  const bool isDone = hero && hero->quality >= int(needed);
  return asked + "\n" + (isDone ? Localize("You have done it.") : TextHeld(RewardData(RewardHeroFragmentDetail{id})));
}

void ShowGrade(CellHero& cell, HeroID id, Quality grade) {
  cell.Load(id, grade, 1, false,
            [grade](HeroID hero) { UIManager::Instance()->ShowTooltips(AboutGrade(hero, grade)); });
}

// The free package and the paid one of a step.
class BoxEventHeroEvolution : public Component {
public:
  void Reload(const EvolutionRules& rules, int newStep) {
    // Kept for the buttons: their handlers are connected once in OnCreate and read the step when
    // tapped, so they follow the box if it is loaded with another one.
    step = newStep;
    const EventHeroEvolutionRequirementData& data = rules.data.requirements.at(std::size_t(step));
    ShowGrade(*grade, rules.heroId, data.rarity);
    freeRewardCells->Show<CellReward>(data.GetFreeRewards(rules.heroId));
    paidRewardCells->Show<CellReward>(data.GetPaidRewards(rules.heroId));

    const RewardState free = rules.StateOfFreePackage(step);
    // The state of the free package speaks for the paid one too: claimed or not, it isn't locked
    // once the grade is reached.
    const bool isOpen = free != RewardState::LOCKED;
    const int remaining = rules.PaidPackagesLeft(step);
    // What is left, not what was bought: with a limit of 3 and one purchase it says 2/3.
    txPaidLimit->text = Format("{0}/{1}", remaining, data.paidLimit);
    txPaidLimit->object.SetShown(isOpen && data.paidLimit > 0);
    objLocked->SetShown(!isOpen);
    btClaimFree->object.SetShown(free == RewardState::READY);
    objClaimedFree->SetShown(free == RewardState::CLAIMED);
    btBuy->Sell(EvolutionRules::PackageProduct(step));
    btBuy->object.SetShown(isOpen && remaining > 0);
    objClaimedPaid->SetShown(isOpen && remaining == 0);
  }

  FIELDS(grade, btClaimFree, objClaimedFree, freeRewardCells, btBuy, txPaidLimit, objClaimedPaid, paidRewardCells,
         objLocked, lock)
  void OnCreate() override {
    btClaimFree->clicked.Connect(*this, [this] { LEventHeroEvolution::Around(*this).Rules().ClaimFreeRewards(step); });
    lock->clicked.Connect(*this, [this] {
      const EvolutionRules rules = LEventHeroEvolution::Around(*this).Rules();
      const Quality needed = rules.data.requirements.at(std::size_t(step)).rarity;
      UIManager::Instance()->ShowTooltips(AboutGrade(rules.heroId, needed));
    });
    // Asked for at the purchase and sent along with it. The heroes share their products, so
    // without this the rewards would go to the first announced hero whom the game has.
    btBuy->purpose = [this] { return ToText(EvolutionOrder{LEventHeroEvolution::Around(*this).heroId}); };
  }

private:
  Ref<CellHero> grade;
  Ref<Button> btClaimFree, lock;
  Ref<StoreButton> btBuy;
  Ref<Object> objClaimedFree, objClaimedPaid, objLocked;
  Ref<Cells> freeRewardCells, paidRewardCells;
  Ref<Text> txPaidLimit;
  int step = 0;
};
COMPONENT(BoxEventHeroEvolution)
}  // namespace

LEventHeroEvolution& LEventHeroEvolution::Around(const Component& part) {
  // Walks up from the part to the screen around it. A missing screen is a mistake in the layout
  // and throws, so callers may use the result unchecked.
  if (LEventHeroEvolution* screen = part.object.FindAbove<LEventHeroEvolution>()) return *screen;
  throw std::runtime_error(part.object.name + " is no part of a featured hero's screen");
}

void LEventHeroEvolution::OnCreate() {
  btBack->clicked.Connect(*this, [this] { Back(); });
  btScroll->clicked.Connect(*this, [this] { popupSummon->object.Show(); });
  btShop->clicked.Connect(*this, [this] { popupShop->object.Show(); });
  // The figure is a second button for the same page.
  for (Button* button : {&*btInfo, &figure->object.Get<Button>()})
    button->clicked.Connect(*this, [this] { OpenHeroPage(heroId); });
  ShowHero();
}

void LEventHeroEvolution::ShowHero() {
  const HeroData* hero = GameData::staticData.units->GetHeroData(heroId);
  // An unknown hero leaves nothing to show, and the lines below would read through null. Closing
  // waits for the end of the frame because this runs inside OnCreate.
  if (!hero) return AtEndOfFrame([this] { Close(); });
  icFaction->sprite = hero->GetFactionData().Icon();
  txHeroName->text = Localize(hero->heroName);
  figure->puppet = hero->Avatar();
  heroCells->Show<CellHero>(Rules().data.requirements,
                            [this](CellHero& cell, const auto& step) { ShowGrade(cell, heroId, step.rarity); });
}

void LEventHeroEvolution::OnEnable() {
  Listen({EventID::SummonHeroEvolution, EventID::EvolveHero, EventID::ClosePopupHeroInfo, EventID::EventItemChanged,
          EventID::NewDay},
         *this, [this] { Reload(); });
  // Has to come before the scrolling, which counts and measures the boxes that Reload makes.
  Reload();
  const auto showCurrentStep = [this] { AtEndOfFrame([this] { ShowCurrentStep(); }); };  // when the list has its size
  // An evolved hero is listened for twice, to reload and to scroll. The other events leave the
  // list where it is, so it doesn't jump away after a claim.
  Listen(EventID::EvolveHero, *this, showCurrentStep);
  showCurrentStep();
}

// The first free package that waits for him, else the last step that his hero has reached. It always lies at the same
// place: else a paid package would lie where the free ones before were, just when he has reached the last.
void LEventHeroEvolution::ShowCurrentStep() {
  const EvolutionRules rules = Rules();
  int current = 0;
  // Stops at the first step not reached. With steps 0 to 3 reached and 0 and 1 claimed, it ends at
  // 2; with all four claimed, at 3; without the hero, at 0.
  for (int step = 0; step < elements->Count() && rules.IsReached(step); ++step) {
    current = step;
    if (rules.StateOfFreePackage(step) == RewardState::READY) break;
  }
  const Object& box = elements->At<BoxEventHeroEvolution>(current).object;
  Scroll& list = elements->object.Get<Scroll>();
  // Room below the last box, so that it too can be scrolled as far up as the others: a list 900
  // high with boxes of 260 gets 640. It must be set before ShowPart.
  elements->object.Get<Column>().padding.bottom = list.size.y - box.Get<Image>().size.y;
  list.ShowPart(box);
}

void LEventHeroEvolution::Reload() {
  const EvolutionRules rules = Rules();
  // One set of rules serves the whole pass, so the boxes agree with each other.
  elements->Show<BoxEventHeroEvolution>(
      rules.data.requirements, [&](BoxEventHeroEvolution& box, const auto&, int step) { box.Reload(rules, step); });
  imgProgress->value = rules.Progress();
  txTimeLeft->text = EvolutionEndsIn(heroId);
  CheckNotify();
}

void LEventHeroEvolution::CheckNotify() {
  objNotifySummon->SetShown(Rules().IsSummonNotified());
  ShowDot(*notifyHero, UnitUpgrade<UserHero>::Waiting(heroId));
}

void LEventHeroEvolution::Back() {
  // One step back closes one thing. The shop is asked first, as it can be opened from the summon
  // popup while that stays open.
  if (!CloseFirstShown({popupShop, popupSummon})) Close();
}

std::string EvolutionEndsIn(HeroID heroId) {
  // Must come first: the remote data is used below without a check for null.
  if (!EventHeroEvolutionData::IsOpen(heroId)) return "";
  const DateTime end = EventHeroEvolutionData::GetRemoteData(heroId)->GetDateTimeEnd();
  return Localize("Ends in: {0}", GetFormattedTimerLong(end - MasterInfo::GetCurrentDateTime()));
}
