#pragma once
#include "engine/base/enums.h"

// Of the shop's own screen.
ENUM(ShopTab, GEMS, GOLD, FRAGMENTS, GEMSTONES, ARENA, GEARS, DUNGEON, EVENTS, GUILD, MAZE)

// The sections of the home screen's shop tab.
ENUM(ShopType, OFFER, CHEST, GOLD, GEMS)
