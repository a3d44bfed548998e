/*
 * Shows the player's heroes as cards, filtered by faction, with the team's members marked. Show
 * keeps a copy of the team, so that a change of filter can redraw the cards with the same marks.
 * An optional health function adds health to the cards and decides which heroes still count as
 * available.
 */
#include "home/prepare/hero_choice.h"

#include "data/records/user_hero.h"
#include "data/records/user_hero_data.h"
#include "data/units/hero_data.h"
#include "data/user_data.h"
#include "startup/tutorial/tutorial_controller.h"
#include "views/cells/card_unit.h"

COMPONENT(HeroChoice)

namespace {
std::vector<const UserHero*> OwnedHeroes(const FactionFilter& filter) {
  std::vector<const UserHero*> owned = User().heroes.GetOwnedInOrder();
  std::erase_if(owned, [&](const UserHero* hero) { return !filter.Fits(hero->GetHeroData()->factionType); });
  return owned;
}
}  // namespace

void HeroChoice::OnCreate() {
  factionFilter->clicked.Connect(*this, [this](FactionType) {
    Show(marked);
    ShowFirst();
  });
}

void HeroChoice::ShowFirst() {
  Scroll& scroll = heroCards->object.Get<Scroll>();
  scroll.SetOffset(0);
  // Without health the top of the list will do; otherwise it scrolls to the first hero with some
  // left, or stays at the top if there is none.
  if (!hpOf) return;
  for (int index = 0; index < heroCards->Count(); ++index)
    if (const CardHeroSmall& card = heroCards->At<CardHeroSmall>(index); hpOf(card.heroId) > 0)
      return scroll.ShowPart(card.object);
}

bool HeroChoice::IsMarked(HeroID id) const {
  return std::any_of(marked.begin(), marked.end(), [id](const auto& entry) { return entry.second == id; });
}

bool HeroChoice::HasOthers() const {
  // Looks at all owned heroes, whatever the filter hides.
  return std::ranges::any_of(User().heroes.GetOwned(), [this](const UserHero* hero) {
    return !IsMarked(HeroID(hero->id)) && (!hpOf || hpOf(HeroID(hero->id)) > 0);
  });
}

void HeroChoice::ShowHp(float (*share)(HeroID)) {
  // Only stored here: the cards get their health at the next Show, so call this first.
  hpOf = share;
  heroCards->object.Get<Grid>().gap.y = hpOf ? 20 : 10;
}

void HeroChoice::Show(const IdMap<HeroID>& team) {
  marked = team;
  heroCards->Show<CardHeroSmall>(OwnedHeroes(*factionFilter), [this](CardHeroSmall& card, const UserHero* hero) {
    card.Init(HeroID(hero->id), [this](HeroID id) { picked(id); }, true);
    const bool isLesson = TutorialController::IsActivating();  // there a slow tap is one, too
    card.object.Get<Button>().whenHeld = isLesson ? Action() : [this, id = card.heroId] { tell(id); };
    if (hpOf) card.SetHpPercent(hpOf(card.heroId));
    card.Select(IsMarked(card.heroId));
  });
}
