// Chests of the shop.
#pragma once
#include "engine/base/enums.h"

ENUM(ChestDetailType, DELUXE, DELUXE_SUPER, GEMSTONE_RARE, GEMSTONE_ROYALE, GEARS, GEARS_BY_GEM)

ENUM(ChestFragmentType, DELUXE_X1, DELUXE_X10, DELUXE_SUPER_X1, DELUXE_SUPER_X10)  // not used yet, as the next

ENUM(ChestGemstoneType, RARE, ROYALE)
