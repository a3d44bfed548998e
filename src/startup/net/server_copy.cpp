#include "startup/net/server_copy.h"

#include "core/master_info.h"
#include "core/this_run.h"
#include "core/ui/ui_manager.h"
#include "data/records/user_profile_data.h"
#include "data/user_data.h"
#include "engine/base/device_clock.h"
#include "startup/net/db_service.h"
#include "startup/new_save.h"
#include "startup/platform/fb_controller.h"
#include "startup/tutorial/tutorial_controller.h"

// Logged in is not enough: while he is being asked whether to switch, the account still holds another save.
bool ServerCopy::IsSaveOfAccount() {
  const Ref<FbController> social = FbController::Instance();
  return DBService::IsLoginSuccess() && User().IsStored() &&
         (!social || social->IsLinkedTo(DBService::Instance()->UserId()));
}

namespace {
bool IsServerCopyDue() {
  const UserProfileData& profile = User().profile;
  return profile.countUncopied > 0 ||
         (!profile.savedDataToday && MasterInfo::GetCurrentDateTime() - profile.lastTimeBankUpToServer >=
                                         TimeSpan::OfSeconds(GameData::intervalBackup));
}

// The first look of each run is for the copy of another phone.
bool IsLookDue() {
  auto& copy = User().serverCopy;
  if (copy.isCompared && User().profile.savedDataToday && User().profile.countUncopied == 0) return false;
  const TimeSpan now = DeviceUptime();
  if (copy.lastCheck && now - *copy.lastCheck < TimeSpan::OfSeconds(30)) return false;
  copy.lastCheck = now;
  return !copy.isCompared || IsServerCopyDue();
}

// As when he links. Where it would disturb him, the next look finds it again.
void AskWhichSave(const std::string& wholeSave) {
  if (SceneName() != "Home" || UIManager::Instance()->IsBusy() || TutorialController::IsActivating()) return;
  AskToSwitch(wholeSave, [wholeSave] { GoOnWith(wholeSave); }, [] { FbController::Instance()->Logout(); });
}

struct AwaitedCopies {
  std::vector<DoneCallback> next;  // asked for while another one was on its way
};

void Send(const DoneCallback& done) {
  User().Save(true);  // or the game's end could leave the copy further than this phone
  User().serverCopy.carries = User().profile.countUncopied;
  const auto send = [&] { DBService::Instance()->dbUser.SaveUserData(User().GetJsonUserData(), done); };
  if (!Guarded("copy of the save", send)) done(false);
}
}  // namespace

void SaveHereAndOnServer() {
  ++User().profile.countUncopied;
  User().profile.isDataChanged = true;
  User().Save(true);
  ServerCopy::SaveDataToServer(true);
}

void ServerCopy::SaveDataToServer(bool forceSave, std::function<void(bool isSaved)> answer) {
  constexpr int kFromLevel = 3;  // before, there is little to lose
  if (User().serverCopy.isOnItsWay) {
    if (answer) ThisRun<AwaitedCopies>().next.push_back(std::move(answer));
    return;
  }
  if (!answer) answer = [](bool) {};
  const bool isWorthwhile = User().profile.countUncopied > 0 || User().profile.GetAccountLevel() >= kFromLevel;
  if (!IsSaveOfAccount() || !isWorthwhile || (!forceSave && !IsLookDue())) return answer(false);

  User().serverCopy.isOnItsWay = true;
  const auto done = [answer, save = UserData::countReplaced](bool isSaved) {
    if (save == UserData::countReplaced) {  // else another player has logged in since
      User().serverCopy.isOnItsWay = false;
      if (isSaved) {
        User().profile.countUncopied -= User().serverCopy.carries;
        User().profile.SaveTimeBackUpToServer();
        User().profile.SaveDataToServer();
        if (User().profile.countUncopied > 0) SaveDataToServer(true);  // what has come meanwhile
      }
    }
    answer(isSaved);
    for (const DoneCallback& asked : std::exchange(ThisRun<AwaitedCopies>().next, {})) SaveDataToServer(true, asked);
  };
  if (forceSave && User().serverCopy.isCompared) return Send(done);
  DBService::Instance()->dbUser.GetUserData([=, save = UserData::countReplaced](bool isRead, const std::string& there) {
    if (!isRead || save != UserData::countReplaced) return done(false);
    User().serverCopy.isCompared = !IsFurther(there);
    if (User().serverCopy.isCompared && (forceSave || IsServerCopyDue())) return Send(done);
    done(false);
    if (!User().serverCopy.isCompared) AskWhichSave(there);
  });
}
