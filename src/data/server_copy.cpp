#include "data/user_data.h"
#include "engine/base/device_clock.h"
#include "startup/master_info.h"
#include "startup/platform/save_server.h"

namespace {
bool isRequestingSaveData = false;
std::optional<TimeSpan> lastTimeCheckSave;

bool IsCopyDue(const UserProfileData& profile) {
  if (profile.savedDataToday) return false;
  const TimeSpan now = DeviceUptime();
  if (lastTimeCheckSave && now - *lastTimeCheckSave < TimeSpan::OfSeconds(30)) return false;
  lastTimeCheckSave = now;
  return MasterInfo::GetCurrentDateTime() - profile.lastTimeBankUpToServer >=
         TimeSpan::OfSeconds(GameData::intervalBackup);
}
}  // namespace

void GameData::SaveDataToServer(bool forceSave, std::function<void(bool isSaved)> answer) {
  constexpr int kFromLevel = 3;  // before, there is little to lose
  if (isRequestingSaveData) return;
  if (!answer) answer = [](bool) {};
  const UserProfileData& profile = userData.profile;
  if (!Service<SaveServer>().IsLoggedIn() || profile.GetAccountLevel() < kFromLevel) return answer(false);
  if (!forceSave && !IsCopyDue(profile)) return answer(false);

  isRequestingSaveData = true;
  const auto done = [answer, save = UserData::countReplaced](bool isSaved) {
    isRequestingSaveData = false;
    if (isSaved && save == UserData::countReplaced) {  // else another player has logged in since
      userData.profile.SaveTimeBackUpToServer();
      userData.profile.SaveDataToServer();
    }
    answer(isSaved);
  };
  if (!Guarded("copy of the save", [&] { Service<SaveServer>().SaveUserData(userData.WholeSave(), done); }))
    done(false);
}
