#include "home/lobby/home_doors.h"

#include "core/master_info.h"
#include "core/ui/ui_manager.h"
#include "data/events/remote_config.h"
#include "data/user_data.h"
#include "views/unlock_toast.h"

namespace {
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
  if (User().campaign.currentStageId < door.unlockStage) return ShowToastMessageUnlock(door.unlockStage);
  OpenUI(door.screen);
}

bool CheckOnlinePlay() {
  const bool isConnected = MasterInfo::IsFetchedData() && RemoteConfig::isFetchedData;
  if (isConnected && MasterInfo::GetAppStatus() == AppStatus::NORMAL) return true;
  UIManager::Instance()->ShowToastMessageError(isConnected ? MessageErrorType::UPDATE_NEW_VERSION
                                                           : MessageErrorType::NETWORK_CONNECTION_FAILED);
  return false;
}
