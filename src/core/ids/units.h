// What heroes and turrets have in common. The numbers are stored.
#pragma once
#include "engine/base/enums.h"

// How rare a unit is. It never changes.
ENUM(Tier, R, SR, SSR)

// How far a unit has evolved.
ENUM(Quality, COMMON, UNCOMMON, RARE, ELITE, LEGENDARY, MYTHIC, IMMORTAL_I, IMMORTAL_II, IMMORTAL_III, IMMORTAL_IV,
     IMMORTAL_V, IMMORTAL_VI)

ENUM(FactionType, NONE, FIRE, NATURE, THUNDER, WATER, LIGHT, DARK)

ENUM(AttributeType, NONE, STRENGTH, AGILITY, INTELLIGENCE)

// How many heroes of one faction a team has: three, three and two, four or five.
ENUM(FactionBonusType, NONE, SAME_3, SAME_32, SAME_4, SAME_5)

ENUM(Gender, NONE, MALE, FEMALE)
