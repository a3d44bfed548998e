#pragma once
#include "engine/base/enums.h"

ENUM(ShopTab, GEMS, GOLD, FRAGMENTS, GEMSTONES, ARENA, GEARS, DUNGEON, EVENTS, GUILD, MAZE)
