#include "home/home_doors.h"

#include "core/ui/ui_manager.h"
#include "data/user_data.h"

namespace {
bool IsLocked(int unlockStage) { return GameData::userData.campaign.currentStageId < unlockStage; }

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

void OpenDoor(const Door& door) {
  UIManager& screens = *UIManager::Instance();
  if (IsLocked(door.unlockStage)) return screens.ShowToastMessageUnlock(door.unlockStage);
  if (!HasContent("ui/" + door.screen)) return screens.ShowToastMessage(MessageTemplateType::COMING_SOON);
  OpenUI(door.screen);
}
