/*
 * Sends the whole save to the server, at most one copy at a time, and decides when a copy is due.
 * The flag isOnItsWay spans the request, and the callback clears it.
 */
#include "data/user_data.h"
#include "engine/base/device_clock.h"
#include "startup/master_info.h"
#include "startup/net/db_service.h"

void GameData::SaveDataToServer(bool forceSave, std::function<void(bool isSaved)> answer) {
  constexpr int kFromLevel = 3;  // before, there is little to lose
  if (userData.serverCopy.isOnItsWay) return;
  if (!answer) answer = [](bool) {};
  if (!DBService::IsLoginSuccess() || userData.profile.GetAccountLevel() < kFromLevel) return answer(false);
  if (!forceSave && !userData.IsServerCopyDue()) return answer(false);

  userData.serverCopy.isOnItsWay = true;
  const auto done = [answer, save = UserData::countReplaced](bool isSaved) {
    if (save == UserData::countReplaced) {  // else another player has logged in since
      userData.serverCopy.isOnItsWay = false;
      if (isSaved) {
        userData.profile.SaveTimeBackUpToServer();
        userData.profile.SaveDataToServer();
      }
    }
    answer(isSaved);
  };
  const auto send = [&] { DBService::Instance()->dbUser.SaveUserData(userData.WholeSave(), done); };
  // A send that fails at once must also go through done, or the flag would stay set and block
  // later copies.
  if (!Guarded("copy of the save", send)) done(false);
}

bool UserData::IsServerCopyDue() {
  if (profile.savedDataToday) return false;
  const TimeSpan now = DeviceUptime();
  // Asking has an effect: a check that gets this far starts a new wait of 30 seconds.
  if (serverCopy.lastCheck && now - *serverCopy.lastCheck < TimeSpan::OfSeconds(30)) return false;
  serverCopy.lastCheck = now;
  return MasterInfo::GetCurrentDateTime() - profile.lastTimeBankUpToServer >=
         TimeSpan::OfSeconds(GameData::intervalBackup);
}
