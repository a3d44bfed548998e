#include "data/user_data.h"

#include "core/debug_custom.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/master_info.h"
#include "core/player_names.h"
#include "core/services/analytics.h"
#include "data/modes/announced_modes.h"
#include "data/modes/dungeon_data.h"
#include "data/modes/dynamic_value.h"
#include "data/modes/mode_maze_data.h"
#include "data/records/negative_stocks.h"
#include "data/records/paid_purchases.h"
#include "data/records/user_ability_data.h"
#include "data/records/user_achievement_data.h"
#include "data/records/user_artifact_data.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_castle_data.h"
#include "data/records/user_challenge_data.h"
#include "data/records/user_event_data.h"
#include "data/records/user_gear_data.h"
#include "data/records/user_guild_data.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_item_data.h"
#include "data/records/user_mission_data.h"
#include "data/records/user_mode_maze_data.h"
#include "data/records/user_profile_data.h"
#include "data/records/user_purchase_data.h"
#include "data/records/user_setting_data.h"
#include "data/records/user_turret_data.h"
#include "data/records/whole_save.h"
#include "data/talents/talent_data.h"
#include "data/units/outfit_data.h"
#include "engine/base/device_clock.h"
#include "engine/base/json_values.h"
#include "engine/objects/clock.h"
#include "engine/objects/type_name.h"

// What all records are asked for, whatever their class.
struct UserData::Record {
  Record(const char* name, const char* key) : name(name), key(key) {}
  virtual ~Record() = default;
  virtual BaseUserData& Data() = 0;
  virtual std::string Text() const = 0;
  virtual void Clear() = 0;
  virtual std::unique_ptr<Record> Another() const = 0;  // an empty one
  // What can't be read stays as it is. Returns what that was.
  virtual std::vector<std::string> Read(const std::string& text) = 0;

  bool Load();  // false: some of it may be as it was at the last start
  bool IsNoJson() const { return PlayerStore().Has(key) && !JsonAt(PlayerStore().Text(key), ""); }
  bool IsWritten() const;

  const char *const name, *const key;
};

template <class Class>
Class& UserData::Keep(const char* name, const char* key) {
  struct Kept : Record {
    using Record::Record;
    BaseUserData& Data() override { return data; }
    std::string Text() const override { return ToText(data); }
    void Clear() override { data = Class(); }
    std::vector<std::string> Read(const std::string& text) override {
      std::vector<std::string> problems;
      try {
        ReadText(text, key, Reading::SAVE, &problems, fieldTypeOf<Class>.read, &data);
      } catch (const std::exception& error) {  // nothing can be read
        problems.push_back(error.what());
      }
      return problems;
    }
    std::unique_ptr<Record> Another() const override { return std::make_unique<Kept>(name, key); }

    Class data;
  };
  auto kept = std::make_unique<Kept>(name, key);
  Class& data = kept->data;
  records.push_back(std::move(kept));
  return data;
}

UserData GameData::userData;

UserData::UserData() = default;
UserData::~UserData() = default;

// Whoever knows a record goes on with it.
void UserData::Forget() {
  for (const auto& record : records) record->Clear();
  isDataReplaced = isNewUser = false;
  serverCopy = {};
  isLoaded = false;
  lastTimeSaveData = 0;
  lastTimeSavePrefs = {};
}

namespace {
// Keeps a text that could not be read whole, for a version or a person that can read more of it.
void KeepUnread(const std::string& key, const std::string& text) {
  constexpr int kMost = 5;
  for (int number = 1;; ++number) {
    const std::string place = Format("{0}.unread{1}", key, number);
    if (number < kMost && PlayerStore().Has(place) && PlayerStore().Text(place) != text) continue;
    return PlayerStore().Set(place, text);
  }
}

constexpr char kRecords[] = "data_user_";  // their keys begin so
constexpr char kProfile[] = "data_user_profile";
}  // namespace

bool UserData::Record::Load() {
  const std::string stored = PlayerStore().Text(key);
  const auto readAnew = [this](const std::string& text) {
    Clear();
    return Read(text);
  };
  const std::vector<std::string> problems = readAnew(stored);
  const bool isWhole = problems.empty() || readAnew(PlayerStore().CopyOf(key)).empty();
  if (!isWhole) {
    Clear();
    Guarded(key, [&] { Data().InitData(); });
    for (const std::string& text : {PlayerStore().BackupOf(key), stored}) Read(text);
  }
  Data().isDataChanged = !problems.empty();
  if (PlayerStore().Has(key) && !problems.empty()) {
    KeepUnread(key, stored);
    LogError(Format("[UserData] {0} can't be read whole, problem 1 of {1}: {2}", key, problems.size(), problems[0]));
  }
  const BaseUserData& data = Data();
  const std::type_info& type = typeid(data);
  DebugCustom::Log((type == typeid(UserModeMazeData) ? "ModeMaze" : TypeName(type)) + "=" + Text());
  return isWhole;
}

bool UserData::Record::IsWritten() const {
  const std::string text = Text(), stored = PlayerStore().Text(key);
  if (stored.empty() || stored == text) return true;
  const std::unique_ptr<Record> asStored = Another();
  asStored->Read(stored);
  return asStored->Text() == text;
}

void UserData::EachRecord(void (BaseUserData::*step)()) {
  for (const auto& record : records) Guarded(record->key, [&] { (record->Data().*step)(); });
}

// ---- loading and saving
void UserData::Load() {
  ChangeByItself([this] { ReadRecords(); });
  PlayerStore().KeepBackup();
}

namespace {
// A record has come back as it was at the last start. What was won since is in the copies that were made since: this
// save has no longer grown from those.
void ForgetLaterCopies(UserProfileData& profile, bool areItemsLost) {
  const std::string backup = PlayerStore().BackupOf(kProfile);
  if (backup.empty()) return;
  const auto atLastStart = RecordIn<UserProfileData>(backup, "");
  profile.copyNumber = atLastStart.copyNumber;
  profile.grownFrom = atLastStart.grownFrom;
  if (areItemsLost) profile.dayGifts = atLastStart.dayGifts;
}

// Only a whole profile knows whether the newest copy has all.
void MendDamaged(UserProfileData& profile, bool isProfileWhole, bool isAnyLost, bool areItemsLost) {
  const auto& numbers = profile.grownFrom;
  const bool isCopied = isProfileWhole && !numbers.empty() && numbers.back() == profile.copyNumber;
  if (isAnyLost) ForgetLaterCopies(profile, areItemsLost);
  profile.isAhead |= !isCopied;
  profile.nextCopy = profile.paidSince = 0;
  profile.isDataChanged = true;
  // The day may be lost. For a new player a month begins, and passes bought for this one would end.
  if (profile.lastDayLogin == StaticValue::defaultDate)
    profile.lastDayLogin = MasterInfo::GetCurrentDateTime().AddDays(-1);
}
}  // namespace

void UserData::ReadRecords() {
  const bool wasReplaced = isDataReplaced;
  if (wasReplaced) {
    Forget();
    BeginRunForNewPlayer();
  }
  isNewUser = !PlayerStore().Has(kProfile);
  bool isProfileWhole = true, isAnyLost = false, areItemsLost = false;
  for (const auto& record : records) {
    const bool isWhole = record->Load();
    if (isNewUser) continue;
    isProfileWhole &= isWhole || &record->Data() != &profile;
    const bool isLost = PlayerStore().IsOfLastStart(record->key) || (!isWhole && record->IsNoJson());
    isAnyLost |= isLost;
    areItemsLost |= isLost && &record->Data() == &items;
  }
  isAnyLost &= !PlayerStore().IsOfLastStart(kProfile);  // else it knows no later copies
  if (!isProfileWhole || isAnyLost) MendDamaged(profile, isProfileWhole, isAnyLost, areItemsLost);
  DynamicValue::Instance().isAutoFire = settings.isAutoFire;
  isLoaded = true;
  isDisableSaveDataLocal = false;
  ValidateData();
  CheckNewDay();
  TrackUserProperties();
  if (isNewUser || wasReplaced) Save(true);
}

void UserData::Save(bool isForceSave) {
  constexpr double kPause = 1;  // seconds
  if (!isForceSave && !Time::Reached(Time::real, lastTimeSaveData + kPause)) return;
  lastTimeSaveData = Time::real;
  WriteRecords(isForceSave);
  const TimeSpan now = DeviceUptime();
  if (now - lastTimeSavePrefs < TimeSpan::OfSeconds(180)) return;
  lastTimeSavePrefs = now;
  PlayerStore().Flush();
}

namespace {
// A record is long: the member in which it first differs from another text of it is enough.
std::string FirstDifference(const std::string& text, const std::string& other) {
  constexpr std::size_t kShown = 80;
  const auto place = std::size_t(std::ranges::mismatch(text, other).in1 - text.begin());
  return text.substr(text.find_last_of(",{", place) + 1, kShown);
}
}  // namespace

void UserData::WriteRecords(bool isForced) {
  if (!isLoaded || isDisableSaveDataLocal) return;
  const SaveTogether together(PlayerStore());
  bool hasWon = false;
  for (const auto& record : records) {
    bool isChanged = std::exchange(record->Data().isDataChanged, false);
    if (!isForced && !isChanged) continue;
    const std::string key = record->key, text = record->Text();
    hasWrittenChange |= isChanged;
    if (!isChanged && !record->IsWritten()) {
      isChanged = true;
      const std::string stored = PlayerStore().Text(key);
      DebugCustom::Log(
          Format("{0} has changed unmarked, from {1} to {2}: whoever changes a record sets its isDataChanged", key,
                 FirstDifference(stored, text), FirstDifference(text, stored)));
    }
    PlayerStore().Set(key, text);
    hasWon |= isChanged && &record->Data() != &settings;
  }
  if (!hasWon || changes == Change::BY_ITSELF) return;
  NotePlaying();
  if (changes == Change::PAID ? profile.NotePaid() : profile.NoteWon()) PlayerStore().Set(kProfile, ToText(profile));
}

void UserData::ChangeAs(Change kind, const std::function<void()>& change) {
  WriteRecords(false);  // what he has won before
  const Change before = std::exchange(changes, kind);
  try {
    change();
    WriteRecords(false);  // also what was damaged or missing
  } catch (...) {
    changes = before;
    throw;
  }
  changes = before;
}
void UserData::ChangeByItself(const std::function<void()>& change) {
  ChangeAs(Change::BY_ITSELF, [&] { Guarded("a change by itself", change); });
}
void UserData::ChangeByPayment(const std::function<void()>& change) { ChangeAs(Change::PAID, change); }

bool UserData::TakeChange() {
  bool isChanged = std::exchange(hasWrittenChange, false);
  for (const auto& record : records) isChanged |= record->Data().isDataChanged;
  return isChanged;
}

std::string UserData::GetJsonUserData() const {
  std::string save = "{";
  for (const auto& record : records) save += Format("\"{0}\":", record->name) + record->Text() + ",";
  return save + "\"isDataReplaced\":" + ToText(isDataReplaced) + ",\"isNewUser\":" + ToText(isNewUser) + "," +
         AboutThisSave() + "}";
}

void UserData::TakeBack(const std::string& part) {
  for (const auto& record : records) {
    const std::optional<std::string> changes = JsonAt(part, std::string("/") + record->name);
    if (!changes) continue;
    const std::string text = MergeJson(record->Text(), *changes);
    record->Clear();
    record->Read(text);
    record->Data().isDataChanged = true;
  }
}

std::string UserData::SaveOfNewPlayer() {
  UserProfileData profile;
  profile.LoadNewUserInfo();
  profile.userName = GetRandomName();
  if (MasterInfo::IsFetchedData()) profile.lastDayLogin = profile.firstTimeLogin = MasterInfo::GetCurrentDateTime();
  UserSettingData settings;
  settings.isAutoFire = false;  // the first lesson is about aiming
  return "{\"profile\":" + ToText(profile) + ",\"settings\":" + ToText(settings) + "}";
}

bool UserData::IsSave(const std::string& text) { return JsonAt(text, "/profile").value_or("").starts_with('{'); }

namespace {
// What he has played for months on another phone is no news on this one.
void TellOnlyOfNewModes(const std::string& wholeSave) {
  const int stage = RecordIn<UserCampaignData>(wholeSave, "/campaign").currentStageId;
  for (const AnnouncedMode& mode : kAnnouncedModes)
    if (stage > mode.stage)
      PlayerStore().Set(mode.told, 1);
    else
      PlayerStore().Delete(mode.told);
}
}  // namespace

bool UserData::ReplaceWithNewData(const std::string& wholeSave) {
  if (!IsSave(wholeSave)) return false;
  const SaveTogether together(PlayerStore());
  KeepForOwners(GetJsonUserData(), wholeSave);
  PlayerStore().DeleteAll(kRecords);
  TellOnlyOfNewModes(wholeSave);
  TakeAbout(wholeSave);
  for (const auto& record : records)
    if (const auto part = JsonAt(wholeSave, std::string("/") + record->name); part && *part != "null")
      PlayerStore().Set(record->key, *part);
  ++countReplaced;
  DebugCustom::Log("[Replace] NewUserData=" + wholeSave);
  isDataReplaced = isDisableSaveDataLocal = true;
  return true;
}

StatsModifiers UserData::GetOtherModifiers() const {
  StatsModifiers modifiers = TalentUtils::GetModifierForAlly(TalentUtils::ConvertTalentData(abilities.upgradedTalents));
  return modifiers += GameData::staticData.outfitCollectionBonus->GetOwnedModifiers(heroes.GetOwnedOutfits());
}

// ---- after loading
void UserData::ValidateData() {
  ClearNegativeStocks(*this);
  for (const auto& record : records) {
    BaseUserData& data = record->Data();
    const std::string asRead = record->Text();
    Guarded(record->key, [&] { data.ValidateData(); });
    if (record->Text() == asRead) continue;
    data.isDataChanged = true;
    if (std::exchange(data.hasDroppedData, false)) KeepUnread(record->key, asRead);
  }
  CheckUnlockMode();
}

void UserData::TrackUserProperties() const {
  if (!MasterInfo::IsFetchedData()) return;
  const int daysPlaying = 30 * profile.loginRewardMonthIndex + profile.loginRewardIndex;
  Service<Analytics>().SetUserProperty("level_reach", std::to_string(campaign.currentStageId));
  Service<Analytics>().SetUserProperty("days_playing", std::to_string(std::max(0, daysPlaying)));
}

void UserData::CheckUnlockMode() {
  for (const AnnouncedMode& mode : kAnnouncedModes)
    if (mode.isOldNews && campaign.currentStageId > mode.stage) PlayerStore().Set(mode.told, 1);
}

// ---- new days
void UserData::CheckNewDay() {
  if (!MasterInfo::IsFetchedData()) return;
  ChangeByItself([this] { CheckDate(MasterInfo::GetCurrentDateTime()); });
}

void UserData::CheckDate(DateTime now) {
  // The game may have begun without the server's time, and the device's clock may have been a year ahead. What has
  // waited for that time begins now.
  profile.ValidateData();
  purchases.ValidateData();
  abilities.ValidateData();
  campaign.CheckAfkTime();
  heroes.CheckPowerTeamTB();  // leagues go by it: no week may take this change for its own, and bring it back
  BeginDay(profile.lastDayLogin, now);
}

// Months, weeks and runs are looked at also when no day begins: a wrong date may have ended one too early.
void UserData::BeginDay(DateTime last, DateTime now) {
  const auto refresh = [&](const char* note, void (BaseUserData::*step)()) {
    DebugCustom::Log(note);
    EachRecord(step);
  };
  const auto changePeriod = [&](const std::string& name, DateTime& current, DateTime before, DateTime start,
                                const Action& end, const Action& claim = nullptr) {
    if (current == DateTime()) {  // a new player's, or of an older version
      current = before;
      events.isDataChanged = true;
    }
    if (current == start) return false;
    // The date has gone back: to a period that he knows, or to one after that. Before all of those he goes on as he is.
    if (start <= before && !events.ended.ReachBackTo(name, start)) return false;
    if (claim) claim();  // before, or what comes back with the period could be claimed once more
    events.ended.Change(name, current, start, [&] {
      current = start;  // a change even for who hasn't played: that period, too, is known when it comes back
      end();
    });
    return true;
  };
  // Of some days; the mode's record knows it by its number.
  const auto changeRun = [&](const std::string& name, int index, const DateCycle& cycle, const Action& begin) {
    const auto runAt = [&](DateTime date) { return cycle.StartOf(cycle.IndexAt(date)); };
    DateTime current = index > 0 ? cycle.StartOf(index) : DateTime();
    changePeriod(name, current, runAt(last), runAt(now), begin);
  };
  const auto monthOf = [](DateTime date) { return DateTime(date.Year(), date.Month(), 1); };

  const bool isNewDay = now.StartOfDay() > last.StartOfDay();
  if (isNewDay) LogDetail(Format("[NewDay] lastDayLogin={0}, now={1}", ToIsoText(last), ToIsoText(now)));
  if (now.Year() > last.Year()) {
    refresh("[UserData] Refresh New Year", &BaseUserData::RefreshNewYear);
    PostEvent(EventID::NewYear);
  }
  const auto claimOfPasses = [this] {
    purchases.OweOfPass(purchases.ClaimPaidSide());
    purchases.OweOfPass(maze.ClaimPaidSide());
  };
  const auto endMonth = [&] { refresh("[UserData] Refresh New Month", &BaseUserData::RefreshNewMonth); };
  if (changePeriod("month", events.ended.month, monthOf(last), monthOf(now), endMonth, claimOfPasses))
    PostEvent(EventID::NewMonth);
  if (changePeriod("week", events.ended.week, last.StartOfWeek(), now.StartOfWeek(),
                   [&] { refresh("[UserData] Refresh New Week", &BaseUserData::RefreshNewWeek); }))
    PostEvent(EventID::NewWeek);
  changeRun("dungeon", challenges.dungeonDateIndex, DungeonData::cycle, [&] { challenges.BeginDungeonRun(); });
  changeRun("maze", maze.dateIndex, ModeMazeData::cycle, [&] { maze.BeginRun(); });
  if (!isNewDay) return;
  refresh("[NewDay]", &BaseUserData::RefreshNewDay);  // which moves lastDayLogin
  PostEvent(EventID::NewDay);
}

void UserData::CheckDataTime() {
  CheckNewDay();  // on a slow network the server's time comes after Load
  ChangeByItself([this] {
    events.CheckDataTime();
    purchases.CheckDataTime();
  });
}
