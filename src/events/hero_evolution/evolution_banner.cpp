// A featured hero's banner on the campaign tab. One without a banner there, or without a screen, is never featured.
#include "core/ids/heroes.h"
#include "core/ui/ui_manager.h"
#include "data/campaign/campaign_utils.h"
#include "data/records/user_event_data.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"
#include "events/hero_evolution/evolution_rules.h"
#include "events/hero_evolution/evolution_screen.h"
#include "home/campaign/lobby_banner.h"

namespace {
class BannerEventEvolution : public LobbyBanner {
public:
  HeroID heroId = HeroID::NONE;
  FIELDS(heroId, txTimeLeft, look, notify)

  void OnCreate() override {
    object.Get<Button>().clicked.Connect(*this, [this] { OnClick(); });
  }

  // Shows or hides the banner and fills it in one go. The hero has to be in the static data, his
  // event open and the stage for events reached.
  bool CheckAvailable() override {
    const HeroData* hero = GameData::staticData.units->heroes.Find(heroId);
    const bool isActive =
        hero && EventHeroEvolutionData::IsOpen(heroId) && HasReached(CampaignUtils::STAGE_UNLOCK_GAME_EVENTS);
    object.SetShown(isActive);
    // Leaves before the hero is used, as he may be null here.
    if (!isActive) return false;
    look->puppet = hero->Avatar();
    txTimeLeft->text = EvolutionEndsIn(heroId);
    notify->SetShown(IsAnythingFree());
    return true;
  }

private:
  Ref<Text> txTimeLeft;
  Ref<Object> notify;
  Ref<Puppet> look;

  // A notified summon is enough; otherwise one free package that is ready lights the mark.
  bool IsAnythingFree() const {
    const EvolutionRules rules(heroId);
    if (rules.IsSummonNotified()) return true;
    for (int step = 0; step < int(rules.data.requirements.size()); ++step)
      if (rules.StateOfFreePackage(step) == RewardState::READY) return true;
    return false;
  }

  void OnClick() {
    // Each hero has a screen of his own, whose key ends in his number: id 12 gives "_12". Without
    // data for him in the player's events the tap does nothing.
    if (User().events.evolution.GetData(heroId)) OpenUI(Format("{0}_{1}", UIKey::EVENT_HERO_EVOLUTION, int(heroId)));
  }
};
COMPONENT(BannerEventEvolution)
}  // namespace
