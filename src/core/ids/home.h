// The home screen's tabs, the pages of its upgrade tab, and what else a battle can lead to there.
#pragma once
#include "engine/base/enums.h"

ENUM(HomeMenuType, CAMPAIGN, UPGRADE, MISSIONS, CHALLENGE, INVENTORY, SHOP)
ENUM(MenuUpgradeType, HEROES, TURRETS, CASTLE, TALENT)

// Where the player finds himself at home. Battles and their result screens set it before they load the scene:
//   ThisRun<HomeArrival>().homeNavigation = HomeNavigation::UPGRADE_HEROES;
// Only after NONE may lessons and offers follow.
ENUM(HomeNavigation, NONE, NEXT_CAMPAIGN, REPLAY_CAMPAIGN, UPGRADE_HEROES, UPGRADE_TURRETS, UPGRADE_CASTLE,
     UPGRADE_TALENT, OPEN_RANKING, OPEN_CHALLENGE, OPEN_ARENA, OPEN_DUNGEON, OPEN_GUILD_BOSS, OPEN_TOWER, OPEN_MAZE,
     TRIAL_BUNDLE_EVENT, TRIAL_BUNDLE_HEROES)
