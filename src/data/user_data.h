// All that the player has achieved, in records such as User().items. Who uses one includes its own header, here
// data/records/user_item_data.h. Each is stored as a text of its own, under "data_user_items" and so on. A save writes
// all changed ones or none.
#pragma once
#include <functional>
#include <memory>

#include "data/game_data.h"
#include "engine/base/date_time.h"

class BaseUserData;

class UserData {
public:
  // In the store, 1 once the player was told that this mode is open.
  static constexpr const char* KEY_UNLOCK_CAMPAIGN_HARD = "is_show_unlock_campaign_hard";
  static constexpr const char* KEY_UNLOCK_MODE_WORLD_BOSS = "is_show_unlock_world_boss";
  static constexpr const char* KEY_UNLOCK_MODE_ARENA = "is_show_unlock_arena";
  static constexpr const char* KEY_UNLOCK_MODE_DUNGEON = "is_show_unlock_dungeon";

  // While on, nothing is stored. It ends with the next Load.
  static inline bool isDisableSaveDataLocal = false;
  // Of this run. An answer that comes after it has changed belongs to another player's save.
  static inline int countReplaced = 0;

  UserData();
  ~UserData();
  void Forget();  // all is as before the first Load

  void Load();                  // at each login, after the tables
  void Save(bool isForceSave);  // what has changed, at most once a second; forced: all, now
  bool TakeChange();            // for the tracker, which tells of it: something has changed since the last call
  bool IsStored() const { return isLoaded && !isDisableSaveDataLocal; }  // else what is won now may be lost

  // What a new day brings, or what is noted about copies, is nothing that the player has won: see profile.isAhead.
  void ChangeByItself(const std::function<void()>& change);
  // Nor is what he pays for: that comes along, whichever save he goes on with. See profile.paidSince.
  void ChangeByPayment(const std::function<void()>& change);

  // When the server's date is a new one, begins that day and the week, month and year that begin with it, each once.
  void CheckNewDay();
  void CheckDataTime();  // the day, timed events and offers: when play begins and when the server has told more

  // Puts another save in the place of this one: the server's copy, a gift, a new beginning. It is in the store when
  // this returns; the old one stays in memory, and is stored no more, until the next Load. False: that text is no save,
  // and all stays as it was.
  bool ReplaceWithNewData(const std::string& wholeSave);
  static bool IsSave(const std::string& text);
  std::string GetJsonUserData() const;     // as the server keeps it
  static std::string SaveOfNewPlayer();    // who has a name already
  void TakeBack(const std::string& part);  // of a whole save; what it doesn't say stays

  // What talents and the collected outfits give to every hero.
  std::vector<struct StatsModifier> GetOtherModifiers() const;

private:
  struct Record;  // one of those below
  std::vector<std::unique_ptr<Record>> records;
  template <class Data>
  Data& Keep(const char* name, const char* key);

public:
  // Each record, with its name in the whole save and the key of its own text. In this order they are checked and begin
  // a new day.
  class UserProfileData& profile = Keep<UserProfileData>("profile", "data_user_profile");
  class UserCampaignData& campaign = Keep<UserCampaignData>("campaign", "data_user_campaign");
  class UserItemData& items = Keep<UserItemData>("items", "data_user_items");
  class UserHeroData& heroes = Keep<UserHeroData>("heroes", "data_user_heroes");
  class UserTurretData& turrets = Keep<UserTurretData>("turrets", "data_user_turrets");
  class UserCastleData& castle = Keep<UserCastleData>("castle", "data_user_castle");
  class UserMissionData& missions = Keep<UserMissionData>("missions", "data_user_missions");
  class UserAchievementData& achievements = Keep<UserAchievementData>("achievements", "data_user_achievements");
  class UserPurchaseData& purchases = Keep<UserPurchaseData>("purchases", "data_user_purchases");
  class UserChallengeData& challenges = Keep<UserChallengeData>("challenges", "data_user_challenges");
  class UserAbilityData& abilities = Keep<UserAbilityData>("abilites", "data_user_abilities");
  class UserSettingData& settings = Keep<UserSettingData>("settings", "data_user_settings");
  class UserEventData& events = Keep<UserEventData>("events", "data_user_events");
  class UserGearData& gears = Keep<UserGearData>("gears", "data_user_gears");
  class UserGuildData& guild = Keep<UserGuildData>("guild", "data_user_guild");
  class UserArtifactData& artifacts = Keep<UserArtifactData>("artifacts", "data_user_artifacts");
  class UserModeMazeData& maze = Keep<UserModeMazeData>("maze", "data_user_mode_maze");
  bool isDataReplaced = false;  // and not loaded yet
  bool isNewUser = false;       // there was no profile at the last Load

  struct ServerCopyState {
    bool isOnItsWay = false;
    bool isCompared = false;            // with the one on the server, which another phone may have brought further
    std::optional<TimeSpan> lastCheck;  // the first is never held back
  } serverCopy;                         // of this save, in this run

private:
  void ReadRecords();
  void EachRecord(void (BaseUserData::*step)());
  void WriteRecords(bool isForced);
  enum class Change { WON, PAID, BY_ITSELF };
  void ChangeAs(Change kind, const std::function<void()>& change);
  void ValidateData();
  void CheckDate(DateTime now);
  void BeginDay(DateTime last, DateTime now);
  void CheckUnlockMode();
  void TrackUserProperties() const;

  Change changes = Change::WON;
  bool isLoaded = false;
  bool hasWrittenChange = false;  // since the last TakeChange
  double lastTimeSaveData = 0;    // by the frames' clock, as those count who save every second
  TimeSpan lastTimeSavePrefs;     // since the program's start
};

inline UserData& User() { return GameData::userData; }
