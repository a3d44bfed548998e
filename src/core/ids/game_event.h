// Timed events. The numbers are stored.
#pragma once
#include "core/ids.h"

IDS(GameEvent, NONE = 0, TREASURE_HUNT_6X6 = 1, LUCKY_MACHINE = 2, LEGION_WAR = 5, POOL_PARTY = 6, CARD_PAIRING = 9,
    BINGO = 10, GREAT_ADVENTURE = 11)
