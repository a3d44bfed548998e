// All that the player has achieved: User().items and sixteen other records. Who uses one includes its own header, such
// as data/records/user_item_data.h. Each is stored as a text of its own, under "data_user_items" and so on. A save
// writes all changed ones or none.
#pragma once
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

  // When the server's date is a new one, begins that day and the week, month and year that begin with it, each once.
  void CheckNewDay();
  void CheckDataTime();  // the day, timed events and offers: when play begins and when the server has told more

  // Puts another save in the place of this one: the server's copy, a gift, a new beginning. It is in the store when
  // this returns; the old one stays in memory, and is stored no more, until the next Load. False: that text is no save,
  // and all stays as it was.
  bool ReplaceWithNewData(const std::string& wholeSave);
  static bool IsSave(const std::string& text);
  std::string GetJsonUserData() const;   // as the server keeps it
  static std::string SaveOfNewPlayer();  // who has a name already

  std::vector<struct StatsModifier> GetOtherModifiers()
      const;  // what talents and the collected outfits give to every hero

  class UserProfileData& profile;
  class UserCampaignData& campaign;
  class UserItemData& items;
  class UserHeroData& heroes;
  class UserTurretData& turrets;
  class UserCastleData& castle;
  class UserMissionData& missions;
  class UserAchievementData& achievements;
  class UserPurchaseData& purchases;
  class UserChallengeData& challenges;
  class UserAbilityData& abilities;
  class UserSettingData& settings;
  class UserEventData& events;
  class UserGearData& gears;
  class UserGuildData& guild;
  class UserArtifactData& artifacts;
  class UserModeMazeData& maze;
  bool& isDataReplaced;  // and not loaded yet
  bool& isNewUser;       // there was no profile at the last Load

  struct ServerCopyState {
    bool isOnItsWay = false;
    bool isCompared = false;            // with the one on the server, which another phone may have brought further
    std::optional<TimeSpan> lastCheck;  // the first is never held back
  } serverCopy;                         // of this save, in this run

private:
  struct Records;
  explicit UserData(std::unique_ptr<Records> all);

  template <class Step>
  void EachRecord(Step step);
  void EachRecord(void (BaseUserData::*step)());
  void WriteRecords(bool isForced);
  void ValidateData();
  void BeginDay(DateTime last, DateTime now);
  void CheckUnlockMode();
  void TrackUserProperties() const;

  const std::unique_ptr<Records> records;
  bool isLoaded = false;
  bool hasWrittenChange = false;                 // since the last TakeChange
  TimeSpan lastTimeSaveData, lastTimeSavePrefs;  // since the program's start
};

inline UserData& User() { return GameData::userData; }
