#include "home/home_footer.h"

#include "core/ui/ui_key.h"
#include "data/campaign/campaign_utils.h"
#include "data/user_data.h"
#include "home/home_doors.h"

COMPONENT(HomeFooter)

Toggle& HomeFooter::Tab(HomeMenuType menu) const {
  switch (menu) {
    case HomeMenuType::CAMPAIGN: return *tabCampaign;
    case HomeMenuType::UPGRADE: return *tabHeroes;
    case HomeMenuType::MISSIONS: return *tabMissions;
    case HomeMenuType::CHALLENGE: return *tabChallenge;
    case HomeMenuType::INVENTORY: return *tabBag;
  }
  throw std::runtime_error("no such tab");
}

void HomeFooter::OnCreate() {
  for (const auto& [index, name] : NamesOf(HomeMenuType()).All()) {
    const HomeMenuType menu{index};
    Tab(menu).changed.Connect(*this, [this, menu](bool isOn) {
      if (isOn && menu != raised) chosen(menu);
    });
  }
  // The shop is a screen of its own: the tab that was raised stays raised.
  tabShop->changed.Connect(*this, [this](bool isOn) {
    if (!isOn) return;
    Raise(raised);
    OpenDoor({.screen = UIKey::SHOP, .unlockStage = CampaignUtils::STAGE_UNLOCK_SHOP});
  });
}

void HomeFooter::Raise(HomeMenuType menu) {
  raised = menu;
  Tab(menu).Set(true);
}

void HomeFooter::CheckNotify() {
  const UserData& user = GameData::userData;
  bool isReady = user.missions.daily.GetNumberReadyMission() > 0;
  for (const auto& [type, achievement] : user.achievements.inventory) isReady |= achievement.IsReady();
  tabMissions->object.Part("notify").SetShown(isReady);
}
