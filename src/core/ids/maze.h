// The maze's board. The numbers are stored.
#pragma once
#include "engine/base/enums.h"

ENUM(MazeBlockType, None, Gate,
     // monsters, all but the first and the boss with an ability
     NormalMonsters, Bomber, Watcher, Shaman, Ghoul, Priest, Werewolf, Gladiator, Boss,
     // used where they stand
     Temple, Heal, Goblin, BagRewards,
     // items: used at once or kept
     Bomb, FrostBolt, Boomerang, EyeStaff)

ENUM(MazeBlockState, Unrevealed, Revealed, Completed)
