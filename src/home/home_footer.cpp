// The tabs below the home screen. Those that are screens of their own open over it, so the campaign's stays the raised
// one.
#include "core/ui/ui_key.h"
#include "data/campaign/campaign_utils.h"
#include "engine/ui/toggle.h"
#include "home/home_doors.h"

namespace {
class HomeFooter : public Component {
public:
  FIELDS(tabCampaign, tabHeroes, tabMissions, tabChallenge, tabBag, tabShop)

  void OnCreate() override {
    LeadTo(*tabHeroes, {});
    LeadTo(*tabMissions, {});
    LeadTo(*tabChallenge, {});
    LeadTo(*tabBag, {.screen = UIKey::INVENTORY});
    LeadTo(*tabShop, {.screen = UIKey::SHOP, .unlockStage = CampaignUtils::STAGE_UNLOCK_SHOP});
  }

private:
  Ref<Toggle> tabCampaign, tabHeroes, tabMissions, tabChallenge, tabBag, tabShop;

  void LeadTo(Toggle& tab, const Door& door) {
    tab.changed.Connect(*this, [this, door](bool isOn) {
      if (!isOn) return;
      tabCampaign->Set(true);
      OpenDoor(door);
    });
  }
};
COMPONENT(HomeFooter)
}  // namespace
