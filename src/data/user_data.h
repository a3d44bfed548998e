// All that the player has achieved: User().items and sixteen other records. Each has a header of its own
// and is stored as a text of its own, under "data_user_items" and so on. A save writes all changed ones or none.
#pragma once
#include "data/game_data.h"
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

  void Load();                  // at each login, after the tables
  void Save(bool isForceSave);  // what has changed, at most once a second; forced: all, now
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

  StatsModifiers GetOtherModifiers() const;  // what talents and the collected outfits give to every hero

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
  bool isDataReplaced = false;  // and not loaded yet
  bool isNewUser = false;       // there was no profile at the last Load
  FIELDS(profile, campaign, items, heroes, turrets, castle, missions, achievements, purchases, challenges,
         AS(abilities, "abilites"), settings, events, gears, guild, artifacts, maze, isDataReplaced, isNewUser)

  struct {
    bool isOnItsWay = false;
    bool isCompared = false;            // with the one on the server, which another phone may have brought further
    int carries = 0;                    // of the profile's countUncopied
    std::optional<TimeSpan> lastCheck;  // the first is never held back
  } serverCopy;                         // of this save, in this run

private:
  template <class Step>
  void EachRecord(Step step);
  void EachRecord(void (BaseUserData::*step)());
  void WriteRecords(bool isForced);
  void ValidateData();
  void BeginDay(DateTime last, DateTime now);
  void CheckUnlockMode();
  void TrackUserProperties() const;

  bool isLoaded = false;
  TimeSpan lastTimeSaveData, lastTimeSavePrefs;  // since the program's start
};

inline UserData& User() { return GameData::userData; }
