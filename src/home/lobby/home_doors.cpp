#include "home/lobby/home_doors.h"

#include "core/ui/ui_manager.h"
#include "data/campaign/campaign_utils.h"
#include "data/user_data.h"
#include "views/unlock_toast.h"

namespace {
bool IsLocked(int unlockStage) { return GameData::userData.campaign.currentStageId < unlockStage; }

void Enter(const Door& door, const UIManager::Opened& opened) {
  UIManager& screens = *UIManager::Instance();
  if (IsLocked(door.unlockStage)) return ShowToastMessageUnlock(door.unlockStage);
  if (!HasContent("ui/" + door.screen)) return screens.ShowToastMessage(MessageTemplateType::COMING_SOON);
  screens.LoadUI(door.screen, {}, opened);
}

class HomeDoor : public Component {
public:
  std::string screen;
  int unlockStage = 0;
  FIELDS(screen, unlockStage)

  void OnCreate() override {
    object.Get<Button>().clicked.Connect(*this, [this] { OpenDoor({screen, unlockStage}); });
  }
};
COMPONENT(HomeDoor)
}  // namespace

void OpenDoor(const Door& door) { Enter(door, nullptr); }

void OpenShop(const std::string& tab) {
  Enter({.screen = UIKey::SHOP, .unlockStage = CampaignUtils::STAGE_UNLOCK_SHOP},
        [tab](BaseUI& shop) { shop.object.Part(tab).Get<Toggle>().Set(true); });
}
