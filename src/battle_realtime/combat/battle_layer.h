// What bodies are in a real-time battle. Reaches are the circles in which units notice each other.
#pragma once
#include "engine/base/enums.h"

ENUM(BattleLayer, NONE, BODY_CASTLE, BODY_ENEMY, REACH_ALLY, REACH_ENEMY, BULLET_ALLY, BULLET_ENEMY)
