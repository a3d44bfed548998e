#include "startup/net/server_copy.h"

#include <algorithm>
#include <random>

#include "core/localize_manager.h"
#include "core/master_info.h"
#include "core/this_run.h"
#include "core/ui/ui_manager.h"
#include "data/records/compare_saves.h"
#include "data/records/user_profile_data.h"
#include "data/records/user_purchase_data.h"
#include "data/records/whole_save.h"
#include "data/user_data.h"
#include "engine/base/device_clock.h"
#include "engine/platform/store.h"
#include "startup/net/db_service.h"
#include "startup/new_save.h"
#include "startup/outside/fb_controller.h"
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
  return User().profile.countUncopied > 0 || User().purchases.isEverPurchased ||
         User().profile.GetAccountLevel() >= kFromLevel;
}

// ---- which copy this save has grown from
namespace {
using Numbers = std::vector<std::int64_t>;

void KeepNewest(Numbers& numbers) {
  constexpr std::size_t kMost = 1000;  // some months of play: so long another phone may lie in a drawer
  if (numbers.size() > kMost) numbers.erase(numbers.begin(), numbers.end() - kMost);
}

bool IsAmong(const Numbers& numbers, std::int64_t number) { return std::ranges::count(numbers, number) > 0; }

// The last run may have sent more as `nextCopy`. What it has left on the disk is copied as the number after that one:
// it is known again, too, when this run is killed before it has noted anything.
std::int64_t NumberOfNext() {
  const UserProfileData& profile = User().profile;
  if (profile.isNextOfRun) return profile.nextCopy;
  const std::int64_t second = profile.nextCopy + 1;
  const bool isFree = profile.nextCopy != 0 && !IsAmong(profile.grownFrom, second);
  return isFree ? second : std::random_device()();
}
// All of this save is in it, though its disk knows nothing of it.
bool IsOfLastMoment(std::int64_t number) {
  const UserProfileData& profile = User().profile;
  const bool isKnown = !profile.isNextOfRun && profile.nextCopy != 0;
  return isKnown && (number == profile.nextCopy || number == profile.nextCopy + 1);
}

// A copy's number names what the save was then: one that is sent again without anything new keeps it. It is stored
// before the copy is on its way, since its answer may never come. True: it has got a new one.
bool NumberCopy() {
  const SaveTogether together(PlayerStore());
  User().Save(true);  // all of it, or the game's end could leave the copy further than this phone
  NoteCopyOwner(Service<SocialLogin>().Token().value_or(SocialToken()).userId);
  bool isNew = false;
  User().ChangeByItself([&isNew, &profile = User().profile] {
    Numbers& numbers = profile.grownFrom;
    if (!std::exchange(profile.isAhead, false) && !numbers.empty()) return;
    numbers.push_back(NumberOfNext());
    if (profile.isNextOfRun) profile.NumberNextCopy();
    KeepNewest(numbers);
    profile.isDataChanged = isNew = true;
  });
  User().serverCopy.isCompared = false;  // until it has arrived: it may be refused for another phone's
  return isNew;
}

Numbers NumbersOf(const std::string& wholeSave) { return ProfileIn(wholeSave).grownFrom; }

std::int64_t NewestOf(const Numbers& numbers) { return numbers.empty() ? 0 : numbers.back(); }
std::int64_t NewestNumber() { return NewestOf(User().profile.grownFrom); }

// With those of a copy that this save takes the place of: his other phones know that one, and can go on with this.
Numbers NumbersWith(Numbers replaced) {
  Numbers numbers = User().profile.grownFrom;
  std::erase_if(replaced, [&](std::int64_t number) { return IsAmong(numbers, number); });
  numbers.insert(numbers.end() - std::ptrdiff_t(!numbers.empty()), replaced.begin(), replaced.end());
  KeepNewest(numbers);
  return numbers;
}

void TakePlaceOf(const Numbers& replaced, const std::vector<PaidPurchase>& paidThere) {
  User().profile.grownFrom = NumbersWith(replaced);
  User().profile.isDataChanged = true;
  User().purchases.Owe(paidThere);
}

void NoteArrived(std::int64_t number) {
  if (number == User().profile.copyNumber) return;
  User().profile.copyNumber = number;
  User().profile.isDataChanged = true;
}

// The last run has sent nothing more, so the next copy is of this one.
void NoteNewestThere() {
  NoteArrived(NewestNumber());
  UserProfileData& profile = User().profile;
  if (profile.isNextOfRun) return;
  profile.NumberNextCopy();
  profile.isDataChanged = true;
}

// No copy has it: else a server that refuses for an hour would push out the numbers of older ones.
void TakeBackNumber(std::int64_t number) {
  if (NewestNumber() != number || number == User().profile.copyNumber) return;
  User().profile.grownFrom.pop_back();
  User().profile.isAhead = User().profile.isDataChanged = true;
}

// The account's copy lacks something that was won here, as far as this phone knows.
bool IsAheadOfCopy() {
  return User().profile.isAhead || NewestNumber() == 0 || NewestNumber() != User().profile.copyNumber;
}

// What was there at the last look, if this save hasn't grown from it.
struct FoundCopy {
  std::string ofOtherPhone;
  TimeSpan readAt;
  bool isAsking = false;
  std::string replaced;  // he has chosen this phone's save instead
};
}  // namespace

std::int64_t ServerCopy::NumberOf(const std::string& wholeSave) { return NewestOf(NumbersOf(wholeSave)); }

bool ServerCopy::HasGrownFrom(const std::string& there) {
  if (there.empty()) return true;
  const UserProfileData& profile = User().profile;
  const std::int64_t number = NumberOf(there);
  const bool isKnown = number == profile.copyNumber || IsAmong(profile.grownFrom, number);
  return number != 0 && isKnown && !IsOfNewerGame(there);
}

namespace {
bool HasNumberIn(const std::string& there) {
  const Numbers numbers = NumbersOf(there);
  const auto has = [&](std::int64_t number) { return number != 0 && IsAmong(numbers, number); };
  const UserProfileData& profile = User().profile;
  return (!profile.isAhead && has(NewestNumber())) || has(profile.paidSince) ||
         std::ranges::any_of(numbers, IsOfLastMoment);
}

// Whichever goes on gets the day's gifts of the other one.
bool HasAll(const std::string& save, const std::string& other) {
  return HasAllOfSave(WithGiftsOf(other, save), WithGiftsOf(save, other));
}
}  // namespace

// He may have won the same there once more, since a kill came before the copy of it.
bool ServerCopy::HasGrownInto(const std::string& there) {
  if (there.empty() || IsOfNewerGame(there)) return false;
  return HasNumberIn(there) || HasAll(there, User().GetJsonUserData());
}

namespace {
// This save has all of that one but what was paid for there, and that comes along.
bool HasAllFrom(const std::string& there) {
  if (IsOfNewerGame(there)) return false;
  const std::int64_t paidSince = ProfileIn(there).paidSince;
  const bool isOnlyPaidInto = paidSince != 0 && IsAmong(User().profile.grownFrom, paidSince);
  return isOnlyPaidInto || HasAll(User().GetJsonUserData(), there);
}
}  // namespace

std::string ServerCopy::AsNextCopy(const std::string& wholeSave) {
  UserProfileData& profile = User().profile;
  profile.isAhead = profile.isDataChanged = true;  // it is no copy of this one
  NumberCopy();
  profile.isAhead = profile.isDataChanged = true;
  const UserPurchaseData& purchases = User().purchases;
  return MergeJson(wholeSave, "{" + AboutThisSave() +
                                  R"(,"profile":{"isAhead":false,"paidSince":0,"nextCopy":0,"copyNumber":)" +
                                  ToText(profile.copyNumber) + R"(,"copiesOnTheirWay":)" + ToText(profile.grownFrom) +
                                  R"(,"dayGifts":)" + ToText(profile.dayGifts) + R"(},"purchases":{"paid":)" +
                                  ToText(purchases.paid) + R"(,"owed":)" + ToText(purchases.owed) + "}}");
}

// What a copy says of itself, it says for the day on which a phone goes on with it: all in it has been copied then.
void ServerCopy::Send(const std::string& there, const DoneCallback& done) {
  TakeGiftsOf(there);
  const bool isNumberNew = NumberCopy();
  const auto send = [&] {
    const Numbers replaced = there.empty() ? Numbers() : NumbersOf(there);
    const std::int64_t number = NewestNumber(),
                       numberThere = there.empty() ? User().profile.copyNumber : NewestOf(replaced);
    const int carries = User().profile.countUncopied;
    const std::vector<PaidPurchase> paid = AsCopied(User().purchases.paid, CopyOwner());
    std::string copy =
        MergeJson(User().GetJsonUserData(), Format("{\"profile\":{\"countUncopied\":0,\"nextCopy\":0,"
                                                   "\"copyNumber\":{0},\"copiesOnTheirWay\":{1}},"
                                                   "\"purchases\":{\"paid\":{2}}}",
                                                   ToText(numberThere), ToText(NumbersWith(replaced)), ToText(paid)));
    const std::vector<PaidPurchase> owed = there.empty() ? std::vector<PaidPurchase>() : PaidOnlyIn(there, copy);
    if (!owed.empty()) copy = WithOwed(copy, owed);
    const auto isOfThisSave = [save = UserData::countReplaced] { return save == UserData::countReplaced; };
    const auto sent = [=](bool isSaved) {
      if (isSaved && isOfThisSave()) {  // else another player has logged in since
        User().serverCopy.isCompared = true;
        User().ChangeByItself([&] {
          NoteArrived(number);
          User().profile.countUncopied -= carries;
          User().purchases.NoteCopied(paid);
          TakePlaceOf(replaced, owed);
        });
      }
      done(isSaved);
    };
    const auto refused = [=] {  // one that was sent before may have arrived
      if (isNumberNew && isOfThisSave()) User().ChangeByItself([number] { TakeBackNumber(number); });
    };
    DBService::Instance()->dbUser.SaveUserData(copy, sent, refused);
  };
  if (!Guarded("copy of the save", send)) done(false);
}

// ---- when it is sent
namespace {
bool IsServerCopyDue() {
  const UserProfileData& profile = User().profile;
  const TimeSpan rested = MasterInfo::GetCurrentDateTime() - profile.lastTimeBankUpToServer;
  const bool isWanted = !profile.savedDataToday || IsAheadOfCopy();
  return profile.countUncopied > 0 || (isWanted && rested >= TimeSpan::OfSeconds(GameData::intervalBackup));
}

struct Unanswered {
  int count = 0;  // looks since the last answer or his return
};

// The first look of each run is for the copy of another phone. So are later ones: a window may stay open at home while
// he plays on there.
bool IsLookDue() {
  constexpr int kRetry = 1, kPause = 30, kOld = 60;  // seconds
  // As he comes back, the login may have run out, and the phone looks for a network first.
  constexpr int kRetries = 30;
  auto& copy = User().serverCopy;
  if (!ThisRun<FoundCopy>().ofOtherPhone.empty()) return false;  // he will be asked
  const TimeSpan now = DeviceUptime();
  const auto hasRested = [&](int seconds) {
    return !copy.lastCheck || now - *copy.lastCheck >= TimeSpan::OfSeconds(seconds);
  };
  const int usual = copy.isCompared && !IsServerCopyDue() ? kOld : kPause;
  const int unanswered = ThisRun<Unanswered>().count;
  if (!hasRested(unanswered > 0 && unanswered <= kRetries ? kRetry : usual)) return false;
  copy.lastCheck = now;
  return true;
}

struct AwaitedCopies {
  std::vector<DoneCallback> next;      // asked for while another one was on its way
  std::shared_ptr<DoneCallback> look;  // of one that first asks what the server has; empty: that was not waited for
};
}  // namespace

void SaveHereAndOnServer() {
  ++User().profile.countUncopied;
  User().profile.isDataChanged = true;
  User().Save(true);
  ServerCopy::SaveDataToServer(true);
}

void SaveForOtherPhones() {
  User().Save(true);
  ServerCopy::SaveDataToServer(true, [](bool) {});  // also behind one that is on its way
}

void ServerCopy::SaveDataToServer(bool forceSave, DoneCallback answer) {
  if (User().serverCopy.isOnItsWay) {
    if (answer) ThisRun<AwaitedCopies>().next.push_back(std::move(answer));
    return;
  }
  if (!answer) answer = [](bool) {};
  if (!IsSaveOfAccount() || (!forceSave && !IsLookDue())) return answer(false);

  User().serverCopy.isOnItsWay = true;
  const auto done = [answer, save = UserData::countReplaced](bool isSaved) {
    if (save == UserData::countReplaced) {
      User().serverCopy.isOnItsWay = false;
      if (isSaved) {
        User().ChangeByItself([] {
          User().profile.SaveTimeBackUpToServer();
          User().profile.SaveDataToServer();
        });
        if (User().profile.countUncopied > 0) SaveDataToServer(true);  // what has come meanwhile
      }
    }
    answer(isSaved);
    const std::vector<DoneCallback> next = std::exchange(ThisRun<AwaitedCopies>().next, {});
    if (next.empty()) return;
    SaveDataToServer(true, [next](bool isNextSaved) {
      for (const DoneCallback& asked : next) asked(isNextSaved);
    });
  };
  if (forceSave && User().serverCopy.isCompared) return IsWorthwhile() ? Send("", done) : done(false);
  const auto look = ThisRun<AwaitedCopies>().look = std::make_shared<DoneCallback>(done);
  const int save = UserData::countReplaced;
  DBService::Instance()->dbUser.GetUserData([look, forceSave, save](bool isRead, const std::string& there) {
    const DoneCallback done = std::exchange(*look, nullptr);
    if (!done) return;
    const bool isAnswer = isRead && (there.empty() || UserData::IsSave(there));  // else it is another one's page
    if (save != UserData::countReplaced) return done(false);
    int& countUnanswered = ThisRun<Unanswered>().count;
    countUnanswered = isAnswer ? 0 : countUnanswered + 1;
    if (!isAnswer) return done(false);
    FoundCopy& found = ThisRun<FoundCopy>();
    const bool isPredecessor = User().serverCopy.isCompared = HasGrownFrom(there) || there == found.replaced;
    if (isPredecessor) TakeGiftsOf(there);  // now: later copies go there without a look
    found.ofOtherPhone = isPredecessor ? "" : there;
    found.readAt = DeviceUptime();
    const bool isNewestThere = !there.empty() && NumberOf(there) == NewestNumber();
    if (isNewestThere) User().ChangeByItself(NoteNewestThere);
    // Else one has never arrived, or the server has gone back to a backup.
    const bool isWanted = forceSave || IsServerCopyDue() || (!isNewestThere && NewestNumber() != 0);
    if (isPredecessor && isWanted && IsWorthwhile()) return Send(there, done);
    done(false);
    AskWhenHomeIsFree();  // at once: what he wins until then would be a save of its own
  });
}

// A page that can't be seen hears no answer. So there is no time for a look first, where the server itself takes it.
void ServerCopy::SaveBeforeLeaving() {
  User().Save(true);
  if (!IsAheadOfCopy()) return;
  const bool doesServerLook = DBService::IsLoginSuccess() && DBService::Instance()->GivesReceipts();
  User().serverCopy.isCompared |= doesServerLook;
  const auto look = ThisRun<AwaitedCopies>().look;
  if (doesServerLook && look && *look && IsSaveOfAccount() && IsWorthwhile())
    return Send("", std::exchange(*look, nullptr));
  SaveDataToServer(true, [](bool) {});  // also behind one that is on its way
}

// ---- another phone of his has written since
void ServerCopy::LookAnew() {
  User().serverCopy.isCompared = false;
  User().serverCopy.lastCheck.reset();
  ThisRun<Unanswered>() = {};
  FoundCopy& found = ThisRun<FoundCopy>();
  if (std::exchange(found, {.replaced = found.replaced}).isAsking) CloseWhichSave();  // it shows what was there
}

bool ServerCopy::IsOfOtherPhone() { return !ThisRun<FoundCopy>().ofOtherPhone.empty(); }
bool ServerCopy::IsAllThere() {
  const std::string& there = ThisRun<FoundCopy>().ofOtherPhone;
  const std::string own = User().GetJsonUserData();
  return HasGrownInto(there) && PaidOnlyIn(own, there).empty() && WithGiftsOf(own, there) == there;
}

bool ServerCopy::FollowOtherPhone() {
  const std::string there = ThisRun<FoundCopy>().ofOtherPhone;
  if (!IsSaveOfAccount() || !HasGrownInto(there)) return false;
  ThisRun<FoundCopy>() = {};
  if (!IsOfLastMoment(NumberOf(there)))  // else it is this one's own, before its browser was killed
    UIManager::Instance()->ShowToastMessage("You have played on another device. The game continues from there.");
  GoOnWith(WithOwnPurchases(there));
  return true;
}

namespace {
void GoOnWithOwn(const std::string& there) {
  const SaveTogether together(PlayerStore());
  TakeGiftsOf(there);
  TakePlaceOf(NumbersOf(there), PaidOnlyIn(there, User().GetJsonUserData()));  // now: he isn't asked twice
  ThisRun<FoundCopy>() = {.replaced = there};
  SaveHereAndOnServer();
}
}  // namespace

bool ServerCopy::OvertakeOtherPhone() {
  const std::string there = ThisRun<FoundCopy>().ofOtherPhone;
  if (there.empty() || !IsSaveOfAccount() || !HasAllFrom(there)) return false;
  GoOnWithOwn(there);
  return true;
}

namespace {
void KeepSaveWithoutAccount() {
  ThisRun<FoundCopy>() = {};
  const std::string wayBack = FbController::WayBack();
  FbController::Instance()->Logout();
  const std::string note =
      Localize("Your progress on this device is no longer kept safe. You can link your account in the settings.");
  UIManager::Instance()->ShowNotice(
      {.content = wayBack.empty() ? note : note + "\n" + wayBack, .isLocalizeContent = false});
}
}  // namespace

void ServerCopy::AskWhenHomeIsFree() {
  constexpr double kNew = 5;  // seconds; he may play on there meanwhile
  FoundCopy& found = ThisRun<FoundCopy>();
  const bool isFree = SceneName() == "Home" && !UIManager::Instance()->IsBusy() && !TutorialController::IsActivating();
  if (found.ofOtherPhone.empty() || !isFree || !IsSaveOfAccount()) return;
  if (DeviceUptime() - found.readAt > TimeSpan::OfSeconds(kNew)) return LookAnew();
  User().Save(true);  // what he has won in this moment counts, too
  if (FollowOtherPhone() || OvertakeOtherPhone()) return;
  const auto leave = [] {  // a back key is soon pressed, and may have meant what lay there before
    UIManager::Instance()->ShowNotice({.content = "Are you sure you want to log out?",
                                       .type = PopupNoticeType::YesNo,
                                       .yes = KeepSaveWithoutAccount,
                                       .no = LookAnew,
                                       .close = LookAnew});
  };
  const auto change = [there = found.ofOtherPhone] { GoOnWith(WithOwnPurchases(there)); };
  const auto keep = [there = found.ofOtherPhone] { GoOnWithOwn(there); };
  found.isAsking = true;
  AskWhichSave(found.ofOtherPhone, {.accounts = change, .devices = keep, .neither = leave});
}
