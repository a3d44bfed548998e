// Which stage of the campaign opens which feature.
//   if (HasReached(CampaignUtils::STAGE_UNLOCK_SHOP)) ...
#pragma once

// Names the campaign stage at which each feature opens, so that callers hand HasReached a name
// instead of a bare number. Several features may share a stage, as talents and the arena do with
// 311. The values are compile-time constants, so no object is needed.
struct UnlockStages {
  static constexpr int STAGE_UNLOCK_GAME_EVENTS = 111;
  static constexpr int STAGE_UNLOCK_SHOP = 111;
  static constexpr int STAGE_UNLOCK_CHAT = 201;
  static constexpr int STAGE_UNLOCK_BATTLE_PASS = 201;
  static constexpr int STAGE_UNLOCK_GEARS = 201;
  static constexpr int STAGE_UNLOCK_MODE_GOLD_HUNTING = 201;
  static constexpr int STAGE_UNLOCK_MODE_BOSS_HUNTING = 201;
  static constexpr int STAGE_UNLOCK_GEMSTONES = 301;
  // A lower number than the one above: the list is not sorted by stage.
  static constexpr int STAGE_UNLOCK_MODE_WORLD_BOSS = 210;
  static constexpr int STAGE_UNLOCK_TALENT = 311;
  static constexpr int STAGE_UNLOCK_MODE_ARENA = 311;
  static constexpr int STAGE_UNLOCK_MODE_DUNGEON = 321;
  static constexpr int STAGE_UNLOCK_GUILD = 331;
  static constexpr int STAGE_UNLOCK_MODE_TOWER = 401;
  static constexpr int STAGE_UNLOCK_CAMPAIGN_HARD = 401;
  static constexpr int STAGE_UNLOCK_MODE_MAZE = 421;
  static constexpr int STAGE_UNLOCK_SIGNATURE_ITEMS = 701;
};

bool HasReached(int stageId);  // the player fights for it now, or has won it
