#include "startup/net/server_copy.h"

#include <algorithm>
#include <random>

#include "core/master_info.h"
#include "core/this_run.h"
#include "core/ui/ui_manager.h"
#include "data/records/user_profile_data.h"
#include "data/records/user_purchase_data.h"
#include "data/records/whole_save.h"
#include "data/user_data.h"
#include "engine/base/device_clock.h"
#include "engine/platform/store.h"
#include "startup/net/db_service.h"
#include "startup/new_save.h"
#include "startup/platform/fb_controller.h"
#include "startup/tutorial/tutorial_controller.h"
#include "startup/which_save.h"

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
void TakeNumber() {
  constexpr std::size_t kMost = 100;  // some weeks, or a day of very many purchases
  std::vector<std::int64_t>& numbers = User().profile.copiesOnTheirWay;
  if (numbers.size() == kMost) numbers.erase(numbers.begin());
  numbers.push_back(std::random_device()());
  const SaveTogether together(PlayerStore());
  NoteCopyOwner(Service<SocialLogin>().Token().value_or(SocialToken()).userId);
  User().serverCopy.isCompared = false;  // until it has arrived: it may be refused for another phone's
  User().profile.isDataChanged = true;
  User().Save(true);  // all of it, or the game's end could leave the copy further than this phone
}

// A copy that has never arrived, or a server that has gone back to a backup.
bool LacksNewest(const std::string& there) {
  const std::vector<std::int64_t>& numbers = User().profile.copiesOnTheirWay;
  return !numbers.empty() && ServerCopy::NumberOf(there) != numbers.back();
}

struct FoundCopy {
  std::string ofOtherPhone;  // the player is still to choose
};
}  // namespace

std::int64_t ServerCopy::NumberOf(const std::string& wholeSave) {
  const std::vector<std::int64_t> numbers = RecordIn<UserProfileData>(wholeSave, "/profile").copiesOnTheirWay;
  return numbers.empty() ? 0 : numbers.back();
}

bool ServerCopy::HasGrownFrom(const std::string& there) {
  if (there.empty()) return true;
  const UserProfileData& profile = User().profile;
  const std::int64_t number = NumberOf(there);
  const bool isKnown = number == profile.copyNumber || std::ranges::count(profile.copiesOnTheirWay, number) > 0;
  return number != 0 && isKnown && !IsOfNewerGame(there);
}

void ServerCopy::GrowFrom(const std::string& there) {
  User().profile.copyNumber = NumberOf(there);
  User().profile.isDataChanged = true;
}

std::string ServerCopy::AsNextCopy(const std::string& wholeSave) {
  TakeNumber();
  const UserProfileData& profile = User().profile;
  const UserPurchaseData& purchases = User().purchases;
  return MergeJson(wholeSave, "{" + AboutThisSave() + R"(,"profile":{"copyNumber":)" + ToText(profile.copyNumber) +
                                  R"(,"copiesOnTheirWay":)" + ToText(profile.copiesOnTheirWay) +
                                  R"(},"purchases":{"paid":)" + ToText(purchases.paid) + R"(,"owed":)" +
                                  ToText(purchases.owed) + "}}");
}

void ServerCopy::Send(const std::string& there, const DoneCallback& done) {
  if (!there.empty()) GrowFrom(there);
  TakeNumber();
  const auto send = [&] {
    int& countUncopied = User().profile.countUncopied;
    const int carries = std::exchange(countUncopied, 0);  // there, nothing is
    std::string copy = User().GetJsonUserData();
    countUncopied = carries;
    const std::vector<PaidPurchase> owed = there.empty() ? std::vector<PaidPurchase>() : PaidOnlyIn(there, copy);
    if (!owed.empty()) copy = WithOwed(copy, owed);
    const auto sent = [done, owed, carries, save = UserData::countReplaced](bool isSaved) {
      if (isSaved && save == UserData::countReplaced) {  // else another player has logged in since
        User().serverCopy.isCompared = true;
        User().profile.countUncopied -= carries;
        User().profile.isDataChanged = true;
        User().purchases.Owe(owed);
      }
      done(isSaved);
    };
    DBService::Instance()->dbUser.SaveUserData(copy, sent);
  };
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
  if (!ThisRun<FoundCopy>().ofOtherPhone.empty()) return false;  // he will be asked
  const TimeSpan now = DeviceUptime();
  if (copy.lastCheck && now - *copy.lastCheck < TimeSpan::OfSeconds(30)) return false;
  copy.lastCheck = now;
  return !copy.isCompared || IsServerCopyDue();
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
  if (forceSave && User().serverCopy.isCompared) return Send("", done);
  DBService::Instance()->dbUser.GetUserData([=, save = UserData::countReplaced](bool isRead, const std::string& there) {
    const bool isAnswer = isRead && (there.empty() || UserData::IsSave(there));  // else it is another one's page
    if (!isAnswer || save != UserData::countReplaced) return done(false);
    const bool isPredecessor = User().serverCopy.isCompared = HasGrownFrom(there);
    ThisRun<FoundCopy>().ofOtherPhone = isPredecessor ? "" : there;
    if (isPredecessor && (forceSave || IsServerCopyDue() || LacksNewest(there))) return Send(there, done);
    done(false);
  });
}

void ServerCopy::LookAnew() {
  User().serverCopy.isCompared = false;
  User().serverCopy.lastCheck.reset();
  ThisRun<FoundCopy>() = {};
}

void ServerCopy::AskWhenHomeIsFree() {
  const std::string& other = ThisRun<FoundCopy>().ofOtherPhone;
  const bool isFree = SceneName() == "Home" && !UIManager::Instance()->IsBusy() && !TutorialController::IsActivating();
  if (other.empty() || !isFree || !IsSaveOfAccount()) return;
  const auto keep = [there = other] {
    ThisRun<FoundCopy>().ofOtherPhone.clear();
    GrowFrom(there);
    SaveHereAndOnServer();
  };
  const auto leave = [] {
    ThisRun<FoundCopy>().ofOtherPhone.clear();
    FbController::Instance()->Logout();
  };
  const auto change = [there = other] { GoOnWith(WithOwnPurchases(there)); };
  AskWhichSave(other, {.accounts = change, .devices = keep, .neither = leave});
}
