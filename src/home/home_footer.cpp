#include "home/home_footer.h"

#include "core/ui/ui_key.h"
#include "data/campaign/campaign_utils.h"
#include "data/user_data.h"
#include "home/home_doors.h"

COMPONENT(HomeFooter)

void HomeFooter::OnCreate() {
  raised = tabCampaign;
  tabCampaign->changed.Connect(*this, [this](bool isOn) {
    if (isOn) raised = tabCampaign;
  });
  Shows(*tabMissions, "menuMissions");
  LeadsTo(*tabHeroes, {});
  LeadsTo(*tabChallenge, {});
  LeadsTo(*tabBag, {.screen = UIKey::INVENTORY});
  LeadsTo(*tabShop, {.screen = UIKey::SHOP, .unlockStage = CampaignUtils::STAGE_UNLOCK_SHOP});
}

void HomeFooter::Shows(Toggle& tab, const std::string& screen) {
  tab.changed.Connect(*this, [this, tab = Ref(tab), shown = Ref(object.Parent()->Part(screen))](bool isOn) {
    shown->SetShown(isOn);
    if (isOn) raised = tab;
  });
}

void HomeFooter::LeadsTo(Toggle& tab, const Door& door) {
  tab.changed.Connect(*this, [this, door](bool isOn) {
    if (!isOn) return;
    raised->Set(true);
    OpenDoor(door);
  });
}

void HomeFooter::CheckNotify() {
  const UserData& user = GameData::userData;
  bool isReady = user.missions.daily.GetNumberReadyMission() > 0;
  for (const auto& [type, achievement] : user.achievements.inventory) isReady |= achievement.IsReady();
  tabMissions->object.Part("notify").SetShown(isReady);
}
