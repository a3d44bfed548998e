// Rolls of a featured hero's summon, as cards to turn over: ui/ui_summon_evolution.
#pragma once
#include "core/ids.h"
#include "engine/engine.h"

void OfferSummonForEvolution(Button& button, int times);  // with its price, grey while he has too few scrolls
bool SummonForEvolution(HeroID heroId, int times);        // false: too few scrolls, and the player was told so
