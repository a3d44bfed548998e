#include "data/user_data.h"

#include "core/debug_custom.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/master_info.h"
#include "core/player_names.h"
#include "core/services/analytics.h"
#include "data/campaign/campaign_utils.h"
#include "data/modes/dynamic_value.h"
#include "data/records/negative_stocks.h"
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
#include "data/talents/talent_data.h"
#include "data/units/outfit_data.h"
#include "engine/base/device_clock.h"
#include "engine/base/json_values.h"
#include "engine/objects/type_name.h"

struct UserData::Records {
  UserProfileData profile;
  UserCampaignData campaign;
  UserItemData items;
  UserHeroData heroes;
  UserTurretData turrets;
  UserCastleData castle;
  UserMissionData missions;
  UserAchievementData achievements;
  UserPurchaseData purchases;
  UserChallengeData challenges;
  UserAbilityData abilities;
  UserSettingData settings;
  UserEventData events;
  UserGearData gears;
  UserGuildData guild;
  UserArtifactData artifacts;
  UserModeMazeData maze;
  bool isDataReplaced = false, isNewUser = false;
  FIELDS(profile, campaign, items, heroes, turrets, castle, missions, achievements, purchases, challenges,
         AS(abilities, "abilites"), settings, events, gears, guild, artifacts, maze, isDataReplaced, isNewUser)
};

UserData GameData::userData;

UserData::UserData() : UserData(std::make_unique<Records>()) {}
UserData::~UserData() = default;
UserData::UserData(std::unique_ptr<Records> all)
    : profile(all->profile),
      campaign(all->campaign),
      items(all->items),
      heroes(all->heroes),
      turrets(all->turrets),
      castle(all->castle),
      missions(all->missions),
      achievements(all->achievements),
      purchases(all->purchases),
      challenges(all->challenges),
      abilities(all->abilities),
      settings(all->settings),
      events(all->events),
      gears(all->gears),
      guild(all->guild),
      artifacts(all->artifacts),
      maze(all->maze),
      isDataReplaced(all->isDataReplaced),
      isNewUser(all->isNewUser),
      records(std::move(all)) {}

// Whoever knows a record goes on with it.
void UserData::Forget() {
  *records = Records();
  serverCopy = {};
  isLoaded = false;
  lastTimeSaveData = lastTimeSavePrefs = {};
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

// What can't be read stays as it is. Returns what that was.
template <class Record>
std::vector<std::string> Read(Record& record, const std::string& text, const std::string& key) {
  std::vector<std::string> problems;
  try {
    ReadText(text, key, Reading::SAVE, &problems, fieldTypeOf<Record>.read, &record);
  } catch (const std::exception& error) {  // nothing can be read
    problems.push_back(error.what());
  }
  return problems;
}

template <class Record>
void ReadRecord(Record& record, const std::string& key) {
  const std::string stored = PlayerStore().Text(key);
  const std::vector<std::string> problems = Read(record = Record(), stored, key);
  if (!problems.empty() && !Read(record = Record(), PlayerStore().CopyOf(key), key).empty()) {
    record = Record();
    Guarded(key.c_str(), [&] { record.InitData(); });
    for (const std::string& text : {PlayerStore().BackupOf(key), stored}) Read(record, text, key);
  }
  record.isDataChanged = !problems.empty();
  if (PlayerStore().Has(key) && !problems.empty()) {
    KeepUnread(key, stored);
    LogError(Format("[UserData] {0} can't be read whole, problem 1 of {1}: {2}", key, problems.size(), problems[0]));
  }
  const std::string name = std::is_same_v<Record, UserModeMazeData> ? "ModeMaze" : TypeName(typeid(Record));
  DebugCustom::Log(name + "=" + ToText(record));
}

template <class Record>
bool IsWritten(const Record& record, const std::string& key) {
  const std::string text = ToText(record), stored = PlayerStore().Text(key);
  Record asStored;
  return stored.empty() || stored == text || (Read(asStored, stored, key), ToText(asStored) == text);
}
}  // namespace

// In the order in which they are checked and begin a new day. The names are those of the store and of the whole save.
template <class Step>
void UserData::EachRecord(Step step) {
  step(kProfile, "/profile", profile);
  step("data_user_campaign", "/campaign", campaign);
  step("data_user_items", "/items", items);
  step("data_user_heroes", "/heroes", heroes);
  step("data_user_turrets", "/turrets", turrets);
  step("data_user_castle", "/castle", castle);
  step("data_user_missions", "/missions", missions);
  step("data_user_achievements", "/achievements", achievements);
  step("data_user_purchases", "/purchases", purchases);
  step("data_user_challenges", "/challenges", challenges);
  step("data_user_abilities", "/abilites", abilities);
  step("data_user_events", "/events", events);
  step("data_user_settings", "/settings", settings);
  step("data_user_gears", "/gears", gears);
  step("data_user_guild", "/guild", guild);
  step("data_user_artifacts", "/artifacts", artifacts);
  step("data_user_mode_maze", "/maze", maze);
}
void UserData::EachRecord(void (BaseUserData::*step)()) {
  EachRecord([&](const char* key, const char*, BaseUserData& record) { Guarded(key, [&] { (record.*step)(); }); });
}

// ---- loading and saving
void UserData::Load() {
  WriteRecords(false);  // the game may come back here from the home screen
  const bool wasReplaced = isDataReplaced;
  if (wasReplaced) {
    Forget();
    BeginRunForNewPlayer();
  }
  isNewUser = !PlayerStore().Has(kProfile);
  EachRecord([](const char* key, const char*, auto& record) { ReadRecord(record, key); });
  // With a damaged profile the day is lost. For a new player a month begins, and passes bought for this one would end.
  if (!isNewUser && profile.isDataChanged && profile.lastDayLogin == StaticValue::defaultDate)
    profile.lastDayLogin = MasterInfo::GetCurrentDateTime().AddDays(-1);
  DynamicValue::Instance().isAutoFire = settings.isAutoFire;
  isLoaded = true;
  isDisableSaveDataLocal = false;
  ValidateData();
  CheckNewDay();
  TrackUserProperties();
  if (isNewUser || wasReplaced)
    Save(true);
  else
    WriteRecords(false);  // what was damaged or missing
  PlayerStore().KeepBackup();
}

void UserData::Save(bool isForceSave) {
  const TimeSpan now = DeviceUptime();
  if (!isForceSave && now - lastTimeSaveData <= TimeSpan::OfSeconds(1)) return;
  lastTimeSaveData = now;
  WriteRecords(isForceSave);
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
  EachRecord([&](const char* key, const char*, auto& record) {
    if (!isForced && !record.isDataChanged) return;
    const std::string text = ToText(record);
    hasWrittenChange |= record.isDataChanged;
    if (!std::exchange(record.isDataChanged, false) && !IsWritten(record, key)) {
      const std::string stored = PlayerStore().Text(key);
      DebugCustom::Log(
          Format("{0} has changed unmarked, from {1} to {2}: whoever changes a record sets its isDataChanged", key,
                 FirstDifference(stored, text), FirstDifference(text, stored)));
    }
    PlayerStore().Set(key, text);
  });
}

bool UserData::TakeChange() {
  bool isChanged = std::exchange(hasWrittenChange, false);
  EachRecord([&](const char*, const char*, const BaseUserData& record) { isChanged |= record.isDataChanged; });
  return isChanged;
}

std::string UserData::GetJsonUserData() const { return ToText(*records); }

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
void TellOnlyOfNewModes(const std::string& campaign) {
  const int stage = FromText<UserCampaignData>(campaign, "the new save", Reading::SAVE).currentStageId;
  for (const auto& [told, opens] :
       {std::pair{UserData::KEY_UNLOCK_MODE_WORLD_BOSS, CampaignUtils::STAGE_UNLOCK_MODE_WORLD_BOSS},
        {UserData::KEY_UNLOCK_MODE_ARENA, CampaignUtils::STAGE_UNLOCK_MODE_ARENA},
        {UserData::KEY_UNLOCK_MODE_DUNGEON, CampaignUtils::STAGE_UNLOCK_MODE_DUNGEON},
        {UserData::KEY_UNLOCK_CAMPAIGN_HARD, CampaignUtils::STAGE_UNLOCK_CAMPAIGN_HARD}})
    if (stage > opens)
      PlayerStore().Set(told, 1);
    else
      PlayerStore().Delete(told);
}
}  // namespace

bool UserData::ReplaceWithNewData(const std::string& wholeSave) {
  if (!IsSave(wholeSave)) return false;
  const SaveTogether together(PlayerStore());
  PlayerStore().DeleteAll(kRecords);
  TellOnlyOfNewModes(JsonAt(wholeSave, "/campaign").value_or("{}"));
  EachRecord([&](const char* key, const char* member, BaseUserData&) {
    if (const auto part = JsonAt(wholeSave, member); part && *part != "null") PlayerStore().Set(key, *part);
  });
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
  EachRecord([](const char* key, const char*, auto& record) {
    const std::string asRead = ToText(record);
    Guarded(key, [&] { record.ValidateData(); });
    if (ToText(record) == asRead) return;
    record.isDataChanged = true;
    if (std::exchange(record.hasDroppedData, false)) KeepUnread(key, asRead);
  });
  CheckUnlockMode();
}

void UserData::TrackUserProperties() const {
  if (!MasterInfo::IsFetchedData()) return;
  const int daysPlaying = 30 * profile.loginRewardMonthIndex + profile.loginRewardIndex;
  Service<Analytics>().SetUserProperty("level_reach", std::to_string(campaign.currentStageId));
  Service<Analytics>().SetUserProperty("days_playing", std::to_string(std::max(0, daysPlaying)));
}

// Who is past the stage that opens a mode is not told about it again.
void UserData::CheckUnlockMode() {
  if (campaign.currentStageId > CampaignUtils::STAGE_UNLOCK_MODE_WORLD_BOSS)
    PlayerStore().Set(KEY_UNLOCK_MODE_WORLD_BOSS, 1);
  if (campaign.currentStageId > CampaignUtils::STAGE_UNLOCK_MODE_ARENA) PlayerStore().Set(KEY_UNLOCK_MODE_ARENA, 1);
}

// ---- new days
void UserData::CheckNewDay() {
  if (!MasterInfo::IsFetchedData()) return;
  const DateTime now = MasterInfo::GetCurrentDateTime();
  // The game may have begun without the server's time, and the device's clock may have been a year ahead. What has
  // waited for that time begins now.
  profile.ValidateData();
  purchases.ValidateData();
  abilities.ValidateData();
  campaign.CheckAfkTime();
  BeginDay(profile.lastDayLogin, now);
}

// Months and weeks are looked at also when no day begins: a wrong date may have ended one too early.
void UserData::BeginDay(DateTime last, DateTime now) {
  const auto refresh = [&](const char* note, void (BaseUserData::*step)()) {
    DebugCustom::Log(note);
    EachRecord(step);
  };
  const auto changePeriod = [&](const std::string& name, DateTime& current, DateTime before, DateTime start,
                                const Action& end, Event<> event) {
    if (current == DateTime()) {  // a new player's, or of an older version
      current = before;
      events.isDataChanged = true;
    }
    if (current == start || (start <= before && !events.ended.Has(name, start))) return;
    events.ended.Change(name, std::exchange(current, start), start, end);
    PostEvent(event);
  };
  const auto monthOf = [](DateTime date) { return DateTime(date.Year(), date.Month(), 1); };

  const bool isNewDay = now.StartOfDay() > last.StartOfDay();
  if (isNewDay) LogDetail(Format("[NewDay] lastDayLogin={0}, now={1}", ToIsoText(last), ToIsoText(now)));
  if (now.Year() > last.Year()) {
    refresh("[UserData] Refresh New Year", &BaseUserData::RefreshNewYear);
    PostEvent(EventID::NewYear);
  }
  changePeriod(
      "month", events.ended.month, monthOf(last), monthOf(now),
      [&] { refresh("[UserData] Refresh New Month", &BaseUserData::RefreshNewMonth); }, EventID::NewMonth);
  changePeriod(
      "week", events.ended.week, last.StartOfWeek(), now.StartOfWeek(),
      [&] { refresh("[UserData] Refresh New Week", &BaseUserData::RefreshNewWeek); }, EventID::NewWeek);
  if (!isNewDay) return;
  refresh("[NewDay]", &BaseUserData::RefreshNewDay);  // which moves lastDayLogin
  PostEvent(EventID::NewDay);
}

void UserData::CheckDataTime() {
  CheckNewDay();  // on a slow network the server's time comes after Load
  events.CheckDataTime();
  purchases.CheckDataTime();
}
