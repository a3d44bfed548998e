// The modes of which home tells, one at a time and each once, when the player reaches the stage that opens them.
#pragma once
#include "core/ui/ui_key.h"
#include "data/unlock_stages.h"
#include "data/user_data.h"

struct AnnouncedMode {
  int stage;
  const char* told;        // in the store, 1 once he was told
  const char* banner;      // the screen that tells him
  bool isOldNews = false;  // past that stage he isn't told any more, once the game has started anew
};

inline constexpr AnnouncedMode kAnnouncedModes[]{
    {UnlockStages::STAGE_UNLOCK_MODE_WORLD_BOSS, UserData::KEY_UNLOCK_MODE_WORLD_BOSS, UIKey::UNLOCK_WORLD_BOSS, true},
    {UnlockStages::STAGE_UNLOCK_MODE_ARENA, UserData::KEY_UNLOCK_MODE_ARENA, UIKey::UNLOCK_ARENA, true},
    {UnlockStages::STAGE_UNLOCK_MODE_DUNGEON, UserData::KEY_UNLOCK_MODE_DUNGEON, UIKey::UNLOCK_DUNGEON},
    {UnlockStages::STAGE_UNLOCK_CAMPAIGN_HARD, UserData::KEY_UNLOCK_CAMPAIGN_HARD, UIKey::UNLOCK_CAMPAIGN_HARD}};
