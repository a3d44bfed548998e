// Rules of the game that records and screens share. What only one folder reads stands there.
#pragma once
#include "engine/base/date_time.h"

struct StaticValue {
  static inline const DateTime defaultDate{2020, 7, 7};  // in saves: never yet

  // campaign and idle income
  static constexpr int DEFAULT_CAMPAIGN_STAGE_ID = 101;
  static constexpr int MAX_IDLE_TIME_BY_MINUTES = 720;
  static constexpr int DEFAULT_GEM_COST_FAST_REWARDS = 100;
  static constexpr int STAGE_SHOW_INTERSTITIAL_ADS = 201;
  static constexpr float HP_REMAINING_STAR_3 = 0.75f, HP_REMAINING_STAR_2 = 0.5f;  // of the castle, as a share
  static constexpr float POWER_UP_ADS_ATTACK = 0.15f, POWER_UP_ADS_CRIT_RATE = 0.05f;

  // how often a day
  static constexpr int DAILY_LIMIT_WATCH_ADS_SPIN = 20;
  static constexpr int DAILY_LIMIT_FREE_GEM_CHEST = 5;
  static constexpr int DAILY_LIMIT_EXCHANGE_GOLD = 2;
  static constexpr int DAILY_LIMIT_PLAY_GOLD_FARMING = 1;
  static constexpr int DAILY_LIMIT_PLAY_BOSS_HUNTING = 2;
  static constexpr int DAILY_LIMIT_PLAY_WORLD_BOSS = 2;
  static constexpr int DAILY_LIMIT_WATCH_ADS_FASTER_RECOVER_TALENT = 10;

  // arena
  static constexpr int DEFAULT_ARENA_POINT = 1000;
  static constexpr int ARENA_POINT_DECREASE_ON_QUIT = 30;
  static constexpr int DAILY_FREE_ARENA_BATTLE = 10;
  static constexpr int DAILY_LIMIT_ARENA_BATTLES = 30;
  static constexpr int PRICE_GEM_ARENA_TICKET = 100;

  // heroes, turrets and the castle
  static constexpr int MAX_LEVEL_UPGRADE_TEAM = 320, MAX_LEVEL_UPGRADE_CASTLE = 200;
  static constexpr int FRAGMENTS_TIER_R = 5, FRAGMENTS_TIER_SR = 20;  // instead of a hero that is already there
  static constexpr int FRAGMENTS_UNLOCK_SUMMON = 5;
  static constexpr int MAX_WISHLIST_SUMMON = 3;
  static constexpr int FRAGMENT_RETURN_IF_OUTFIT_ACQUIRED = 100;
  static constexpr int COST_GEM_RESET_LEVEL = 100, COST_GEM_RESET_LEVEL_INCREASE_PER_STONE = 100;
  static constexpr float PERCENT_RESOURCES_RETURN_WHEN_RESET = 0.75f;
  static constexpr int GEMSTONE_REQUIRE_COMBINE = 3, QUANTITY_MATERIAL_GEAR_FORGE = 3;

  // talents
  static constexpr int MAX_TALENT_POINTS_IDLE = 20;
  static constexpr int TIME_RECOVER_TALENT_POINTS_BY_SECOND = 3600;
  static constexpr int TIME_REDUCE_BY_FASTER_RECOVER_TALENT_POINTS = 1800;
  static constexpr int MAX_LEVEL_TALENT_TIER_R = 150, MAX_LEVEL_TALENT_TIER_SR = 100, MAX_LEVEL_TALENT_TIER_SSR = 50;
};
