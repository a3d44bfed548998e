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
  const bool isUrgent = User().profile.countUncopied > 0;
  if (User().profile.savedDataToday && !isUrgent) return false;
  const TimeSpan now = DeviceUptime();
  if (User().serverCopy.lastCheck && now - *User().serverCopy.lastCheck < TimeSpan::OfSeconds(30)) return false;
  User().serverCopy.lastCheck = now;
  return isUrgent || MasterInfo::GetCurrentDateTime() - User().profile.lastTimeBankUpToServer >=
                         TimeSpan::OfSeconds(GameData::intervalBackup);
}
}  // namespace

void SaveHereAndOnServer() {
  ++User().profile.countUncopied;
  User().Save(true);
  ServerCopy::SaveDataToServer(true);
}

void ServerCopy::SaveDataToServer(bool forceSave, std::function<void(bool isSaved)> answer) {
  constexpr int kFromLevel = 3;  // before, there is little to lose
  if (User().serverCopy.isOnItsWay) return;
  if (!answer) answer = [](bool) {};
  const int uncopied = User().profile.countUncopied;
  if (!IsSaveOfAccount() || (uncopied == 0 && User().profile.GetAccountLevel() < kFromLevel)) return answer(false);
  if (!forceSave && !IsServerCopyDue()) return answer(false);

  User().serverCopy.isOnItsWay = true;
  const auto done = [=, save = UserData::countReplaced](bool isSaved) {
    if (save == UserData::countReplaced) {  // else another player has logged in since
      User().serverCopy.isOnItsWay = false;
      if (isSaved) {
        User().profile.countUncopied -= uncopied;
        User().profile.SaveTimeBackUpToServer();
        User().profile.SaveDataToServer();
        if (User().profile.countUncopied > 0) SaveDataToServer(true);  // what has come meanwhile
      }
    }
    answer(isSaved);
  };
  const auto send = [&] { DBService::Instance()->dbUser.SaveUserData(User().GetJsonUserData(), done); };
  if (!Guarded("copy of the save", send)) done(false);
}
