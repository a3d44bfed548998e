// All heroes there are: the player's own first, then those who are still to come.
#include "core/event_dispatcher.h"
#include "core/home_arrival.h"
#include "core/ids/event_id.h"
#include "core/static_value.h"
#include "core/ui/ui_manager.h"
#include "core/ui/while_open.h"
#include "core/widgets/faction_filter.h"
#include "data/records/user_hero_data.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"
#include "progression/units/unit_upgrade.h"
#include "progression/upgrade_view.h"
#include "startup/tutorial/tutorial_controller.h"
#include "views/cells/card_unit.h"

namespace {
UserHeroData& Owned() { return User().heroes; }

class ElementHero : public Component {  // content/cells/hero_listed.json
public:
  FIELDS(fragments, textFragments)

  void Load(HeroID id, std::function<void(HeroID)> tapped) {
    CardHeroSmall& card = object.Get<CardHeroSmall>();
    card.Init(id, std::move(tapped), true);
    const bool isOwned = Owned().IsAcquired(id);
    object.Get<Group>().isGrey = !isOwned && !Owned().IsReadySummon(id);
    fragments->SetShown(!isOwned);
    for (const char* part : {"level", "stars"}) object.Part(part).SetShown(isOwned);
    textFragments->text =
        Format("{0:n0}/{1:n0}", Owned().GetQuantityFragmentHave(id), StaticValue::FRAGMENTS_UNLOCK_SUMMON);
    card.SetDot(UnitUpgrade<UserHero>::Waiting(id));
  }

private:
  Ref<Object> fragments;
  Ref<Text> textFragments;
};
COMPONENT(ElementHero)

class ViewUpgradeHeroList : public UpgradeView {
public:
  FIELDS_OF(UpgradeView, filter, heroes)

  void OnCreate() override {
    filter->clicked.Connect(*this, [this](FactionType) {
      Refresh();
      heroes->object.Get<Scroll>().SetOffset(0);
    });
    Listen(EventID::ClosePopupHeroInfo, *this, [this] {
      if (object.Shown()) Refresh();
    });
  }
  void OnEnable() override {
    order = Owned().GetAllInOrder();
    EveryChange(*this, [this] { Refresh(); });
  }

  Dot Waiting() const override {
    return Strongest(GameData::staticData.units->heroes,
                     [](const HeroData& hero) { return UnitUpgrade<UserHero>::Waiting(hero.id); });
  }

private:
  Ref<FactionFilter> filter;
  Ref<Cells> heroes;
  std::vector<const HeroData*> order;  // stays while it shows: who levels up doesn't move away from the finger

  std::vector<const HeroData*> Listed() const {
    std::vector<const HeroData*> listed = order;
    std::erase_if(listed, [this](const HeroData* hero) { return !filter->Fits(hero->factionType); });
    return listed;
  }

  void Refresh() {
    heroes->Show<ElementHero>(Listed(), [this](ElementHero& card, const HeroData* hero) {
      card.Load(hero->id, [this](HeroID id) { Open(id); });
    });
  }

  void Open(HeroID id) const {
    std::vector<HeroID> neighbours;
    for (const HeroData* hero : Listed()) neighbours.push_back(hero->id);
    OpenHeroPage(id, std::move(neighbours));
    TutorialController::Next();
  }
};
COMPONENT(ViewUpgradeHeroList)
}  // namespace
