// Rolls of a featured hero's summon, as cards to turn over: ui/ui_summon_evolution.
#pragma once
#include "core/ids.h"

bool SummonForEvolution(HeroID heroId, int times);  // false: too few scrolls, and the player was told so
