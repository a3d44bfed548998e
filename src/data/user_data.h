// All that the player has achieved: GameData::userData.items and sixteen other records. Each belongs to its own header.
#pragma once
#include "data/game_data.h"
#include "data/user_ability_data.h"
#include "data/user_achievement_data.h"
#include "data/user_artifact_data.h"
#include "data/user_campaign_data.h"
#include "data/user_castle_data.h"
#include "data/user_challenge_data.h"
#include "data/user_event_data.h"
#include "data/user_gear_data.h"
#include "data/user_guild_data.h"
#include "data/user_hero_data.h"
#include "data/user_item_data.h"
#include "data/user_mission_data.h"
#include "data/user_mode_maze_data.h"
#include "data/user_profile_data.h"
#include "data/user_purchase_data.h"
#include "data/user_setting_data.h"
#include "data/user_turret_data.h"

class UserData {
public:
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
  bool isDataReplaced = false;  // by ReplaceWithNewData, and not stored yet
  bool isNewUser = false;       // nothing was stored when the game began
  FIELDS(profile, campaign, items, heroes, turrets, castle, missions, achievements, purchases, challenges,
         AS(abilities, "abilites"), settings, events, gears, guild, artifacts, maze, isDataReplaced, isNewUser)
};
