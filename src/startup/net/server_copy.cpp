#include "startup/net/server_copy.h"

#include <algorithm>
#include <random>

#include "core/master_info.h"
#include "core/this_run.h"
#include "core/ui/ui_manager.h"
#include "data/profile/account_level.h"
#include "data/records/user_profile_data.h"
#include "data/user_data.h"
#include "engine/base/device_clock.h"
#include "engine/base/json_values.h"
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

bool ServerCopy::IsWorthwhile() {
  constexpr int kFromLevel = 3;  // before, there is little to lose
  return User().profile.countUncopied > 0 || User().profile.GetAccountLevel() >= kFromLevel;
}

// ---- which copy this save has grown from
namespace {
// Stored before the copy is on its way: its answer may never come.
std::int64_t TakeNumber() {
  constexpr std::size_t kMost = 50;  // a server may answer questions, and yet take nothing for days
  std::vector<std::int64_t>& numbers = User().profile.copiesOnTheirWay;
  if (numbers.size() == kMost) numbers.erase(numbers.begin());
  numbers.push_back(std::random_device()());
  User().serverCopy.isCompared = false;  // until it has arrived: it may be refused for another phone's
  User().profile.isDataChanged = true;
  User().Save(true);  // all of it, or the game's end could leave the copy further than this phone
  return numbers.back();
}

// What was sent before it has arrived too, or never will.
bool NoteArrival(std::int64_t number) {
  UserProfileData& profile = User().profile;
  const auto arrived = std::ranges::find(profile.copiesOnTheirWay, number);
  if (arrived == profile.copiesOnTheirWay.end()) return number == profile.copyNumber;
  profile.copiesOnTheirWay.erase(profile.copiesOnTheirWay.begin(), arrived + 1);
  profile.copyNumber = number;
  profile.isDataChanged = true;
  return true;
}

// Nothing takes away what an account has learned, nor the points of what was bought.
bool IsFurther(const UserProfileData& there) {
  const UserProfileData& here = User().profile;
  const int exp = std::min<int>(there.exp, GameData::staticData.accountLevels->MaxExp());  // as it would be loaded
  return exp > here.exp || there.vipPoints > here.vipPoints;
}
}  // namespace

// One of this save's own copies there also tells that it has arrived.
bool ServerCopy::HasGrownFrom(const std::string& there) {
  if (!UserData::IsSave(there)) return true;
  const UserProfileData profile = ProfileIn(there);
  if (!profile.copiesOnTheirWay.empty()) return NoteArrival(profile.copiesOnTheirWay.back());
  // An older version gave no numbers. This phone's own did so only before this save had one.
  const bool isOfAccount = IsSaveOfAccount() || FbController::Instance()->IsSaveOf(DBService::Instance()->UserId());
  return isOfAccount && User().profile.copyNumber == 0 && !IsFurther(profile);
}

std::string ServerCopy::AsNextCopy(const std::string& wholeSave) {
  TakeNumber();
  const UserProfileData& profile = User().profile;
  return MergeJson(wholeSave, "{\"profile\":{\"copyNumber\":" + ToText(profile.copyNumber) +
                                  ",\"copiesOnTheirWay\":" + ToText(profile.copiesOnTheirWay) + "}}");
}

void ServerCopy::Send(const DoneCallback& done) {
  const auto sent = [done, number = TakeNumber(), carries = User().profile.countUncopied,
                     save = UserData::countReplaced](bool isSaved) {
    if (isSaved && save == UserData::countReplaced) {  // else another player has logged in since
      User().serverCopy.isCompared = NoteArrival(number);
      User().profile.countUncopied -= carries;
      User().profile.isDataChanged = true;
    }
    done(isSaved);
  };
  const auto send = [&] { DBService::Instance()->dbUser.SaveUserData(User().GetJsonUserData(), sent); };
  if (!Guarded("copy of the save", send)) done(false);
}

// ---- when it is sent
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
}  // namespace

void SaveHereAndOnServer() {
  ++User().profile.countUncopied;
  User().profile.isDataChanged = true;
  User().Save(true);
  ServerCopy::SaveDataToServer(true);
}

void ServerCopy::SaveDataToServer(bool forceSave, std::function<void(bool isSaved)> answer) {
  if (User().serverCopy.isOnItsWay) {
    if (answer) ThisRun<AwaitedCopies>().next.push_back(std::move(answer));
    return;
  }
  if (!answer) answer = [](bool) {};
  if (!IsSaveOfAccount() || !IsWorthwhile() || (!forceSave && !IsLookDue())) return answer(false);

  User().serverCopy.isOnItsWay = true;
  const auto done = [answer, save = UserData::countReplaced](bool isSaved) {
    if (save == UserData::countReplaced) {
      User().serverCopy.isOnItsWay = false;
      if (isSaved) {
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
    const bool isPredecessor = HasGrownFrom(there);
    User().serverCopy.isCompared = isPredecessor;
    if (isPredecessor && (forceSave || IsServerCopyDue())) return Send(done);
    done(false);
    if (!isPredecessor) AskWhichSave(there);
  });
}
