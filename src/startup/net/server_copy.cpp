#include "startup/net/server_copy.h"

#include "core/master_info.h"
#include "data/user_data.h"
#include "engine/base/device_clock.h"
#include "startup/net/db_service.h"
#include "startup/platform/fb_controller.h"

namespace {
// Logged in is not enough: while he is being asked whether to switch, the account still holds another save.
bool IsSaveOfAccount() {
  const Ref<FbController> social = FbController::Instance();
  return DBService::IsLoginSuccess() && User().IsStored() &&
         (!social || social->IsLinkedTo(DBService::Instance()->UserId()));
}

bool IsServerCopyDue() {
  if (User().profile.savedDataToday) return false;
  const TimeSpan now = DeviceUptime();
  if (User().serverCopy.lastCheck && now - *User().serverCopy.lastCheck < TimeSpan::OfSeconds(30)) return false;
  User().serverCopy.lastCheck = now;
  return MasterInfo::GetCurrentDateTime() - User().profile.lastTimeBankUpToServer >=
         TimeSpan::OfSeconds(GameData::intervalBackup);
}
}  // namespace

void ServerCopy::SaveDataToServer(bool forceSave, std::function<void(bool isSaved)> answer) {
  constexpr int kFromLevel = 3;  // before, there is little to lose
  if (User().serverCopy.isOnItsWay) return;
  if (!answer) answer = [](bool) {};
  if (!IsSaveOfAccount() || User().profile.GetAccountLevel() < kFromLevel) return answer(false);
  if (!forceSave && !IsServerCopyDue()) return answer(false);

  User().serverCopy.isOnItsWay = true;
  const auto done = [answer, save = UserData::countReplaced](bool isSaved) {
    if (save == UserData::countReplaced) {  // else another player has logged in since
      User().serverCopy.isOnItsWay = false;
      if (isSaved) {
        User().profile.SaveTimeBackUpToServer();
        User().profile.SaveDataToServer();
      }
    }
    answer(isSaved);
  };
  const auto send = [&] { DBService::Instance()->dbUser.SaveUserData(User().GetJsonUserData(), done); };
  if (!Guarded("copy of the save", send)) done(false);
}
